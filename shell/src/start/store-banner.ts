/** Browsers on phones then point to the app. Who comes from the partner's own app needs no other. */
export function addStoreBanner(storeId: string | undefined = import.meta.env.VITE_STORE_ID): void {
  if (new URLSearchParams(location.search).get('belmor') === 'true') {
    console.info('Opened from the partner app: no store banner.');
  } else if (storeId) {
    document.head.append(Object.assign(document.createElement('meta'), { name: 'apple-itunes-app', content: `app-id=${storeId}` }));
  }
}
