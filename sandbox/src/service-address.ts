/** What an address begins with that the remote services answer, and not the page's own files. */
export const serviceAddressPattern =
  /^\/([\w-]+-rem|\w+_remote|rest[_-][\w-]+|docmgmt\/api|smlogin|dorezavur-ado|htmlregistry\.json|qelHelp_static|sandbox)([/?]|$)/;
