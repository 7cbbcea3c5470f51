/** The colours of states and figures; each is also a class of the app's style sheet. */
export type Colour = 'green' | 'yellow' | 'red' | 'grey' | 'blue'
