import { useEffect } from 'react';
import { fullPageHelp } from '../../help/full-page-help';
import { closeTop } from '../close-top';

/**
 * Where the sign-in has a way back, the phone's back key takes it, and before that out of the assistant that covers it. Elsewhere it leads
 * out of the app, as in any other. For observers.
 */
export function useBackKey(goBack: (() => void) | undefined): void {
  const press = fullPageHelp.isOn ? closeTop : goBack;
  useEffect(() => {
    if (!press) return;
    document.addEventListener('backbutton', press);
    return () => document.removeEventListener('backbutton', press);
  }, [press]);
}
