// @ts-check

/** The domain whose hosts make up the portal, such as "example.com"; left empty, this host alone. A build writes the deployment's own here. */
export const portalDomain = '';
