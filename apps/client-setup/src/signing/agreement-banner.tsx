import { useController } from '@vandrel/framework/controller';
import { httpStatusOf } from '@vandrel/framework/errors';
import { openApp } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { observer } from 'mobx-react-lite';
import { agreementAppId } from '../open';
import { agreementService, SIGNING_CHANGED } from './signing-service';

/**
 * Returns how far a client is with its service agreement. Undefined if it was signed on paper long
 * ago.
 */
export const loadAgreement = (caid: string) =>
  agreementService.group({ caid }).catch((error) => {
    if (httpStatusOf(error) !== 404) throw error;
  });

async function checkAgreementOpen(caid: string): Promise<boolean> {
  const group = await loadAgreement(caid);
  return group !== undefined && !group.msaSigningComplete;
}

/**
 * Shows a link to the service agreement until it is signed. Shows nothing if the data can't be
 * loaded.
 */
export const AgreementBanner = observer(function AgreementBanner({ caid }: { caid: string }) {
  const { load } = useController(() =>
    loadOnce(() => checkAgreementOpen(caid), { follows: SIGNING_CHANGED }),
  );
  return (
    load.value === true && (
      <QelAlert status="INFORMATION" header="setup.agreement.open" text="setup.agreement.open.text">
        <QelButton
          kind="tertiary"
          size="small"
          text="setup.agreement.toIt"
          onClick={() => openApp(agreementAppId)}
        />
      </QelAlert>
    )
  );
});
