import { AppButton } from './AppButton'

type Answer = { label: string; title?: string; isLoading?: boolean; disabled?: boolean; onClick: () => void }

type Props = {
  refuse: Answer
  approve: Answer
  /** While one of the two is on its way. */
  isBusy?: boolean
  /** In the row of a list, where a filled one would stand in every row. */
  small?: boolean
}

/** The answers to what somebody asks for, side by side everywhere: refusing first, approving last. */
export const DecisionButtons = ({ refuse, approve, isBusy, small: isSmall }: Props) => {
  const button = (
    { label, isLoading = false, disabled, ...rest }: Answer,
    variant: 'toolbarDanger' | 'primary' | 'ecosystemSubtle',
  ) => (
    <AppButton
      {...rest}
      variant={variant}
      size={isSmall ? 'sm' : 'default'}
      isLoading={isLoading}
      disabled={disabled || isBusy}
    >
      {label}
    </AppButton>
  )
  return (
    <>
      {button(refuse, 'toolbarDanger')}
      {button(approve, isSmall ? 'ecosystemSubtle' : 'primary')}
    </>
  )
}
