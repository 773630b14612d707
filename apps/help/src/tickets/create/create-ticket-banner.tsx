import { openDialog } from '@vandrel/framework/dialogs';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { useEffect, useEffectEvent } from 'react';
import type { TicketType } from '../../records/tickets';
import { useTicketApp } from '../app-context';
import type { Key } from '../texts/en';
import { CreateTicketDialog, testIdPrefix } from './create-ticket-dialog';
import type { NewTicketData } from './new-ticket';

export interface CreateTicketBannerProps {
  /** The company of the new tickets. Without a company, the user can't create any. */
  company: ClientSelectionItem | undefined;
}

export function CreateTicketBanner({ company }: CreateTicketBannerProps) {
  const text = useText<Key>();
  const { origin, autoOpen, endAutoOpen } = useTicketApp();
  const open = (defaultCategory?: TicketType) => {
    if (!company) return;
    const data: NewTicketData = {
      company,
      defaultCategory,
      fromReportingApp: origin.isFromReportingApp,
    };
    void openDialog(CreateTicketDialog, data, {
      width: 560,
      showClose: true,
      closeId: `${testIdPrefix}.closeButton`,
    });
  };
  const openByItself = useEffectEvent(() => {
    if (!autoOpen) return;
    open('REPRINT_W2');
    endAutoOpen();
  });
  useEffect(() => openByItself(), []);
  if (!company) return null;
  return (
    <ZrtItem className="tickets-banner zrt-container">
      <span slot="caption">{text('tickets.invitation')}</span>
      <span slot="description">{text('tickets.invitationText')}</span>
      <ZrtButton slot="end" data-variant="primary" onClick={() => open()}>
        {text('tickets.create')}
      </ZrtButton>
    </ZrtItem>
  );
}
