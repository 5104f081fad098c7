/** The editor's parts export nothing: they register themselves. */
declare module 'hugerte/*.js'
