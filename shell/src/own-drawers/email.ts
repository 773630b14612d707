/** Dot-separated words or a quoted text, then a host of at least two parts or an address in brackets. */
export const emailPattern = String.raw`([^<>\(\)\[\]\\.,;:\s@"]+(\.[^<>\(\)\[\]\\.,;:\s@"]+)*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-zA-Z\d\-]+\.)+[a-zA-Z]{2,})`;
