/** What a mini-game's runtime offers in place of a page, under its own names. */
export interface Runtime {
  /**
   * `layPage` takes the canvas of its first call as the screen, so nothing may call this earlier.
   */
  createCanvas(): RuntimeCanvas;
  createImage(): RuntimeImage;

  getSystemInfoSync(): { windowWidth: number; windowHeight: number; pixelRatio: number; system: string };
  /**
   * Where this is missing, the page keeps the size it read at the start.
   */
  onWindowResize?(listener: (size: { windowWidth: number; windowHeight: number }) => void): void;
  onShow(listener: () => void): void;
  /**
   * Sets `document.hidden` before `visibilitychange` is told, so listeners read the new state.
   */
  onHide(listener: () => void): void;
  onError(listener: (error: { message: string }) => void): void;
  onUnhandledRejection?(listener: (event: { reason: unknown }) => void): void;

  onTouchStart(listener: (event: TouchNews) => void): void;
  onTouchMove(listener: (event: TouchNews) => void): void;
  onTouchEnd(listener: (event: TouchNews) => void): void;
  onTouchCancel(listener: (event: TouchNews) => void): void;
  /** On desktops. */
  onWheel?(listener: (event: { x: number; y: number; deltaX: number; deltaY: number }) => void): void;
  onKeyDown?(listener: (event: { key: string }) => void): void;
  onKeyUp?(listener: (event: { key: string }) => void): void;

  showKeyboard(options: {
    defaultValue: string;
    maxLength: number;
    multiple: boolean;
    confirmHold: boolean;
    confirmType: 'done';
  }): void;
  hideKeyboard(options: object): void;
  /**
   * The value is the whole text so far and replaces that of the field.
   */
  onKeyboardInput(listener: (event: { value: string }) => void): void;
  onKeyboardConfirm(listener: (event: { value: string }) => void): void;
  /**
   * Becomes the field's `blur`.
   */
  onKeyboardComplete(listener: (event: { value: string }) => void): void;

  request(options: {
    url: string;
    method: string;
    data?: string;
    header?: Record<string, string>;
    dataType: 'text';
    responseType: 'text' | 'arraybuffer';
    /**
     * Also called for answers such as 404; `fetchWith` derives `ok` from the status code.
     */
    success(answer: { statusCode: number; data: string | ArrayBuffer; header: Record<string, string> }): void;
    fail(error: { errMsg: string }): void;
  }): { abort(): void };
  connectSocket(options: { url: string }): RuntimeSocket;
  /** Files of the game's own package. */
  getFileSystemManager(): {
    readFile(options: {
      filePath: string;
      /**
       * Left out for `.bin` files, whose data is then used as a buffer.
       */
      encoding?: 'utf8';
      success(answer: { data: string | ArrayBuffer }): void;
      /**
       * `read` turns this into status 404 with empty data, so a missing file does not reject.
       */
      fail(error: { errMsg: string }): void;
    }): void;
  };

  /**
   * `storageOf` turns an empty text into null, as a page gives for an unknown key.
   */
  getStorageSync(key: string): unknown;
  setStorageSync(key: string, value: string): void;
  removeStorageSync(key: string): void;
  getStorageInfoSync(): { keys: string[] };
}

export interface RuntimeCanvas {
  width: number;
  height: number;
  /**
   * Having this method is what makes an object pass as an `HTMLCanvasElement`.
   */
  getContext(kind: string, options?: object): unknown;
}

interface RuntimeImage {
  src: string;
  width: number;
  height: number;
  /**
   * `loadPixels` sets both handlers before `src`, so that neither can be missed.
   */
  onload?: () => void;
  onerror?: (error: unknown) => void;
}

export interface RuntimeSocket {
  onOpen(listener: () => void): void;
  onMessage(listener: (event: { data: ArrayBuffer | string }) => void): void;
  /**
   * Counts as a close with code 1006; if `onClose` follows, it is ignored, so the game hears of
   * one end only.
   */
  onError(listener: (error: { errMsg: string }) => void): void;
  onClose(listener: (event: { code: number }) => void): void;
  /**
   * Takes no view of a buffer, so `send` cuts out its bytes first.
   */
  send(options: { data: ArrayBuffer }): void;
  close(options: object): void;
}

interface Finger {
  /**
   * The finger with 0 becomes the primary pointer.
   */
  identifier: number;
  clientX: number;
  clientY: number;
}
export interface TouchNews {
  touches: Finger[];
  /**
   * The fingers that this event is about; each becomes a pointer event of its own.
   */
  changedTouches: Finger[];
}
