import { useOwnText } from '../texts/texts';

/** Shows dots in place of a value that the user may not see. */
export function HiddenValue() {
  const own = useOwnText();
  return (
    <>
      <span aria-hidden="true">••••••</span>
      <span className="sr-only">{own('qel.core.hidden')}</span>
    </>
  );
}
