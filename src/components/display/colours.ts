/** The colours of states and figures. Each is also a class in the app's style sheet. */
export type Colour = 'green' | 'yellow' | 'red' | 'grey' | 'blue'
