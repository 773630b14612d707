import { useEffect } from 'react';

/** Where the sign-in has a way back, the phone's back key takes it. Elsewhere it leads out of the app, as in any other. */
export function useBackKey(goBack: (() => void) | undefined): void {
  useEffect(() => {
    if (!goBack) return;
    document.addEventListener('backbutton', goBack);
    return () => document.removeEventListener('backbutton', goBack);
  }, [goBack]);
}
