/** Which fields of which collections have a column of their own in the local file. */
import cloneDeep from 'lodash/cloneDeep';
import { FIELD_TYPE, type FieldType, type MappedField } from '../db/localTables';
import { getGenericPath } from '../db/paths';

interface FieldDeclaration {
  /** A dot leads into a nested record. */
  name: string;
  type: FieldType;
  isIndexed?: boolean;
}

/** Collection path, with "*" in the place of each document id, to its fields. Declarations only grow, at their ends. */
export type Mappings = Record<string, FieldDeclaration[]>;

export type CollectionField = FieldDeclaration & MappedField;
export type GenericMappings = Record<string, CollectionField[]>;

/** In the order in which a table lists their columns. */
export const FIELD_KINDS = [
  'var_string',
  'var_number',
  'var_boolean',
  'var_date',
  'idx_string',
  'idx_number',
  'idx_boolean',
  'idx_date',
] as const;
type FieldKind = (typeof FIELD_KINDS)[number];
export type KindCounts = Record<FieldKind, number>;

const DEFAULT_FIELDS: readonly CollectionField[] = [
  { name: 'key', type: FIELD_TYPE.STRING, isIndexed: true, column: 'doc' },
  { name: '_createdAt', type: FIELD_TYPE.NUMBER, isIndexed: true, column: 'created_at' },
  { name: '_updatedAt', type: FIELD_TYPE.NUMBER, isIndexed: true, column: 'updated_at' },
  { name: '_archived', type: FIELD_TYPE.BOOLEAN, isIndexed: true, column: 'archived' },
];

const getKind = ({ type, isIndexed }: FieldDeclaration): FieldKind =>
  `${isIndexed ? 'idx' : 'var'}_${type === FIELD_TYPE.JSON ? FIELD_TYPE.STRING : type}`;

const noCounts = () => Object.fromEntries(FIELD_KINDS.map(kind => [kind, 0])) as KindCounts;

export type GetCollectionFields = (path: string) => CollectionField[] | undefined;

export const createFieldMappings = (declaration: Mappings = {}) => {
  const genericPathMappings: GenericMappings = {};
  const mappedTypeCounts: Record<string, KindCounts> = {};

  for (const [path, fields] of Object.entries(declaration)) {
    const genericPath = getGenericPath(path);
    const counts = noCounts();
    genericPathMappings[genericPath] = fields.map(field => {
      const kind = getKind(field);
      return { ...field, column: `${kind}_${counts[kind]++}` };
    });
    mappedTypeCounts[genericPath] = counts;
  }

  return {
    genericPathMappings,
    mappedTypeCounts,
    getCollectionFields: createFieldLookup(genericPathMappings),
  };
};

/** The declared fields, then those that every document has; remembered for each path asked. */
export const createFieldLookup = (mappings: GenericMappings): GetCollectionFields => {
  const answers = new Map<string, CollectionField[] | undefined>();
  return path => {
    if (!answers.has(path)) {
      const fields = mappings[getGenericPath(path)];
      answers.set(path, fields && cloneDeep([...fields, ...DEFAULT_FIELDS]));
    }
    return answers.get(path);
  };
};
