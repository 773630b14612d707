/**
 * Returns a response with a file. The browser must not cache it, as the next user could open it.
 * The name is encoded, so that it can't change the header.
 */
export const fileAnswer = (
  content: Uint8Array,
  type: string,
  kind: 'inline' | 'attachment',
  name: string,
) =>
  new Response(content as Uint8Array<ArrayBuffer>, {
    headers: {
      'cache-control': 'no-store',
      'content-type': type,
      'content-disposition': `${kind}; filename*=UTF-8''${encodeURIComponent(name)}`,
    },
  });
