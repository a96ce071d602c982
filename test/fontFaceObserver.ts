/** In tests no font loads: the real observer's timers would go on after a file's page has been taken down. */
export default class FontFaceObserver {
  load() {
    return Promise.resolve(this);
  }
}
