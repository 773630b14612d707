import type { DialogProps } from '@vandrel/framework/dialogs';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';

export function HelpFrame({ data }: DialogProps<string>) {
  const text = useText<Key>();
  return (
    <iframe
      id="vandrel-robohelp-link"
      className="legacy-help"
      title={text('qel.landing.help')}
      src={data}
    />
  );
}
