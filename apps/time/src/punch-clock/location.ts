/** "latitude,longitude,accuracy", as punches carry it. */
export const nowhere = '0,0,0';

/** How long somebody who wants to begin work waits for it, in milliseconds. */
const patience = 10_000;

/** Where the phone is; `nowhere` when it won't say: nobody loses hours for that. */
export const locate = (): Promise<string> =>
  new Promise((resolve) => {
    const give = ({ coords: { latitude, longitude, accuracy } }: GeolocationPosition) => resolve([latitude, longitude, accuracy].join());
    navigator.geolocation.getCurrentPosition(give, () => resolve(nowhere), { enableHighAccuracy: true, timeout: patience });
    // The time that somebody takes to allow it doesn't count for the browser.
    setTimeout(() => resolve(nowhere), 2 * patience);
  });
