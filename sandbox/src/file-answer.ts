/** The browser keeps no copy for its next user. A name from the address must not end its header early. */
export const fileAnswer = (content: Uint8Array, type: string, kind: 'inline' | 'attachment', name: string) =>
  new Response(content as Uint8Array<ArrayBuffer>, {
    headers: {
      'cache-control': 'no-store',
      'content-type': type,
      'content-disposition': `${kind}; filename*=UTF-8''${encodeURIComponent(name)}`,
    },
  });
