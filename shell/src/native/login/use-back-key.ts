import { useEffect } from 'react';
import { fullPageHelp } from '../../help/full-page-help';
import { closeTop } from '../close-top';

/**
 * Makes the phone's back key go back within the sign-in, or first close the assistant if that
 * covers the page. Without a previous view, the key leaves the app. Use it only in MobX observers.
 */
export function useBackKey(goBack: (() => void) | undefined): void {
  const press = fullPageHelp.isOn ? closeTop : goBack;
  useEffect(() => {
    if (!press) return;
    document.addEventListener('backbutton', press);
    return () => document.removeEventListener('backbutton', press);
  }, [press]);
}
