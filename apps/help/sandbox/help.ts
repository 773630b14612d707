export { helpCenter } from './center';
export { chat } from './chat';
export { tickets } from './tickets';
