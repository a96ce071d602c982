import type { ListCellComponent } from './contracts';

/** The platform's own. */
export const ListCell: ListCellComponent = undefined;
