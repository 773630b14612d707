/**
 * Returns the automation ids of the buttons at the end of a drawer. The save button is called
 * "uploadButton" in all drawers.
 */
export const buttonIds = (drawer: string) => ({
  save: `${drawer}.uploadButton`,
  cancel: `${drawer}.cancel.button`,
});
