/** One piece: they show the same cards, and who reads the list opens a request next. */
export { AskingToJoinDetails } from './AskingToJoinDetails';
export { AskingToJoinList } from './AskingToJoinList';
