/** What the book's own build finds in the project. */
declare module 'book:found' {
  /** The handlers of the small server, by `standin/handlers/`. */
  export const handlers: import('../../standin/game').Feature[];
  /** How screens open that need more than their name, by the files `book.ts` of the features. */
  export const scenes: { scenes: Record<string, () => void> }[];
}
