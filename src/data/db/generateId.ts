/** A new document id: letters and digits only, since row ids join ids with "_". */
export { generateFirestoreId as generateId } from '../../core/ids';
