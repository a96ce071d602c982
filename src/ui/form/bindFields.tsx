import { cloneElement, Fragment, isValidElement, type ReactElement, type ReactNode } from 'react';
import { type FieldElement, type FieldElementProps, isSubmit } from './BoundField';

/** Gets each field with its number in reading order. */
type Bind = (field: FieldElement, index: number) => ReactElement;
type AnyElement = ReactElement<FieldElementProps & { children?: ReactNode }>;

const isField = (element: AnyElement): element is FieldElement & AnyElement =>
  !!element.props.field || !!element.props.submit || isSubmit(element);

const withChildren = (element: AnyElement, props: object | undefined, children: ReactNode) => {
  if (children === element.props.children) return props ? cloneElement(element, props) : element;
  // Spread, since React asks for keys in a list that it is given whole.
  return cloneElement(element, props, ...(Array.isArray(children) ? children : [children]));
};

/**
 * Puts every field of the content, at any depth, into the form's hands; `disabled` reaches all other elements too.
 * What holds no field stays the same element, so it is not drawn again.
 */
export const bindFields = (content: ReactNode, bind: Bind, disabled?: boolean): ReactNode => {
  let count = 0;
  const walk = (node: ReactNode): ReactNode => {
    if (Array.isArray(node)) {
      const walked = node.map(walk);
      return walked.some((child, i) => child !== node[i]) ? walked : (node as ReactNode);
    }
    if (!isValidElement(node)) return node;
    const element = node as AnyElement;
    const inner = walk(element.props.children);
    if (isField(element)) return bind(withChildren(element, undefined, inner) as FieldElement, count++);
    const switchedOff = disabled && element.type !== Fragment ? { disabled } : undefined;
    return withChildren(element, switchedOff, inner);
  };
  return walk(content);
};
