/** The build bundles such a module with all that it imports, and gives the text. */
declare module '*?raw' {
  const script: string;
  export default script;
}
