/** Automation ids of the buttons that end a drawer. That which saves is known as an upload everywhere. */
export const buttonIds = (drawer: string) => ({ save: `${drawer}.uploadButton`, cancel: `${drawer}.cancel.button` });
