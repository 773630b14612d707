import { companyProposal, isAppAvailable } from '../global-state/global-state';
import { openAppWithTrail } from '../way-back/way-back';
import { QelButton, type QelButtonProps } from './button';

export interface QelAppButtonProps extends Omit<QelButtonProps, 'onClick'> {
  app: string;
  /**
   * The name of the current page, for the link that leads back to it. A text key, or the text
   * itself.
   */
  from: string;
  context?: object;
  /**
   * Opens the application for this company only. Without it, the selected companies stay selected.
   */
  caid?: string;
}

/**
 * A button that opens another application, with a link back to this page. Draws nothing if the user
 * can't open that application.
 */
export function QelAppButton({ app, from, context, caid, ...button }: QelAppButtonProps) {
  if (!isAppAvailable(app)) return null;
  return (
    <QelButton
      {...button}
      onClick={() => openAppWithTrail(from, { app, ...(caid && companyProposal(caid)) }, context)}
    />
  );
}
