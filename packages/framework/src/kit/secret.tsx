import type { ComponentPermissions } from '../entitlements/entitlements';
import { useOwnText } from '../texts/texts';

interface SecretProps {
  /** Undefined where the service has left it out. */
  text: string | undefined;
  /** Undefined until it is known: then nothing is shown. */
  access: ComponentPermissions | undefined;
  /** What those may see who may see a part: "•••• 1234". */
  part?: string;
}

/** What only some may see: others get dots and, where they may not even know of it, nothing. */
export function Secret({ text, access, part }: SecretProps) {
  if (!access) return null;
  const { visible, masked, partialMask } = access;
  if (visible && partialMask && part) return part;
  if (masked || partialMask) return <Hidden />;
  if (!visible) return null;
  return text ?? <Hidden />;
}

/** Dots in place of what the user may not see. */
export function Hidden() {
  const own = useOwnText();
  return (
    <>
      <span aria-hidden="true">••••••</span>
      <span className="sr-only">{own('qel.core.hidden')}</span>
    </>
  );
}
