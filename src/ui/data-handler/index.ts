export { DataHandlerView, type DataHandlerViewProps, type DataMeta } from './DataHandlerView';
