// What the host's tool loads when it works on a real project.

export { connectProject } from './connect';
export { hostOfProject } from './host';
export { setUpProject } from './setUp';
