/** Matches the addresses of remote services. All other addresses are files of the page. */
export const serviceAddressPattern =
  /^\/([\w-]+-rem|\w+_remote|rest[_-][\w-]+|docmgmt\/api|smlogin|dorezavur-ado|htmlregistry\.json|qelHelp_static|sandbox)([/?]|$)/;
