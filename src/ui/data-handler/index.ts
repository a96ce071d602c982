export { DataHandlerView, type DataHandlerViewProps } from './DataHandlerView';
