import { setTimeout as wait } from 'node:timers/promises';

type Members = Record<string, unknown>;
type Handler = (event: object) => void;

interface Node {
  view: string;
  props: Members;
  /** React's own record of the view; it holds the handlers, which never reach the native half. */
  owner: { stateNode?: { canonical?: { currentProps: Members } } };
  children: Node[];
}

const PATIENCE = 30_000;

const getProps = ({ owner }: Node) => owner.stateNode?.canonical?.currentProps ?? {};
const getAll = (nodes: readonly Node[]): Node[] => nodes.flatMap(node => [node, ...getAll(node.children)]);
const getText = (node: Node) =>
  getAll([node])
    .map(({ view, props }) => (view === 'RCTRawText' ? props.text : ''))
    .join('');

const isNamed = (node: Node, name: string) =>
  getProps(node).accessibilityLabel === name || (node.view === 'RCTText' && getText(node) === name);

/** The last one with the name, and what it stands in, from the inside out: what lies on top was drawn last. */
const findPath = (nodes: readonly Node[], name: string): Node[] | undefined => {
  for (const node of nodes.toReversed()) {
    const inner = findPath(node.children, name);
    if (inner) return [...inner, node];
    if (isNamed(node, name)) return [node];
  }
  return undefined;
};

const createEvent = (nativeEvent: object) => {
  const [target, ignore] = [{}, () => undefined];
  return { nativeEvent, target, currentTarget: target, persist: ignore, stopPropagation: ignore };
};

/** What the app has drawn on a phone that is none, and a finger for it. */
export const createScreen = (size: { width: number; height: number }) => {
  let tree: Node[] = [];
  const told = new WeakMap<object, unknown>();

  /** Each view hears its size, and each modal that it is gone. */
  const answerViews = () => {
    for (const node of getAll(tree)) {
      const key = node.owner.stateNode?.canonical ?? node;
      const { visible, onLayout, onDismiss } = getProps(node) as Record<string, Handler | undefined>;
      if (told.has(key) && told.get(key) === visible) continue;
      told.set(key, visible);
      onLayout?.(createEvent({ layout: { x: 0, y: 0, ...size } }));
      if ((visible as unknown) === false) onDismiss?.(createEvent({}));
    }
  };

  const find = (name: string, handler: string) => {
    const node = findPath(tree, name)?.find(one => typeof getProps(one)[handler] === 'function');
    const { accessibilityState, [handler]: found } = (node && getProps(node)) ?? {};
    return (accessibilityState as Members | undefined)?.disabled ? undefined : (found as Handler | undefined);
  };
  const until = async <T>(name: string, look: () => T | undefined) => {
    const end = Date.now() + PATIENCE;
    for (;;) {
      const found = look();
      if (found) return found;
      if (Date.now() > end) throw new Error(`"${name}" did not show, but: ${tree.map(getText).join()}`);
      await wait(50);
    }
  };

  const change = (node: Node, props: Members = {}, children = node.children): Node => ({
    ...node,
    props: { ...node.props, ...props },
    children,
  });

  return {
    fabric: {
      createNode: (
        _tag: number,
        view: string,
        _root: number,
        props: Members,
        owner: Node['owner'],
      ): Node => ({
        view,
        props,
        owner,
        children: [],
      }),
      cloneNode: (node: Node) => change(node),
      // The new children are appended afterwards.
      cloneNodeWithNewChildren: (node: Node) => change(node, {}, []),
      cloneNodeWithNewProps: (node: Node, props: Members) => change(node, props),
      cloneNodeWithNewChildrenAndProps: (node: Node, props: Members) => change(node, props, []),
      createChildSet: () => [],
      appendChild: (parent: Node, child: Node) => {
        parent.children.push(child);
        return parent;
      },
      appendChildToSet: (nodes: Node[], node: Node) => nodes.push(node),
      completeRoot: (_root: number, nodes: Node[]) => {
        tree = nodes;
        setTimeout(answerViews, 0);
      },
      unstable_getCurrentEventPriority: () => 32,
      unstable_DefaultEventPriority: 32,
    },

    press: async (name: string) => (await until(name, () => find(name, 'onClick')))(createEvent({})),
    type: async (name: string, text: string) =>
      (await until(name, () => find(name, 'onChange')))(createEvent({ text, eventCount: 1 })),
    waitFor: (name: string) => until(name, () => findPath(tree, name)),
  };
};
