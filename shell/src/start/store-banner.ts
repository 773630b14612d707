/**
 * Adds a banner for the app in phone browsers. It isn't shown to users who come from the partner's
 * app.
 */
export function addStoreBanner(storeId: string | undefined = import.meta.env.VITE_STORE_ID): void {
  if (new URLSearchParams(location.search).get('belmor') === 'true') {
    console.info('Opened from the partner app: no store banner.');
  } else if (storeId) {
    document.head.append(
      Object.assign(document.createElement('meta'), {
        name: 'apple-itunes-app',
        content: `app-id=${storeId}`,
      }),
    );
  }
}
