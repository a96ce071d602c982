/** The pointer must not take the focus out of a text that is being written, or what belongs to it would close. */
export const keepFocus: object = { onMouseDown: (event: MouseEvent) => event.preventDefault() };
