import { workingCompanyOf } from '@vandrel/company/identity';
import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { Tracker } from '@vandrel/framework/tracking';
import { sumBy } from 'es-toolkit';
import { templateNames } from '../codes';
import { progressOf } from '../frame/progress';
import { ProgressBar } from '../frame/progress-bar';
import { dashboardAppId } from '../open';
import { canWorkOn } from '../roles/roles';
import { isLockedForUser, type SetupArea, setupAreas } from '../setups';
import { checkSignaturePending } from '../signing/signer';
import { SIGNING_CHANGED } from '../signing/signing-service';
import type { Key } from '../texts/en';
import { isComplete, isDoneForNow, isFirmsTurn } from './header-message';

export function SetupTile() {
  const text = useText<Key>();
  const tile = useTile({ load: standingOf, follows: [SETUP_PROGRESS_CHANGED, SIGNING_CHANGED] });
  if (!tile) return null;
  const { name, about, action, app, ...progress } = tile;
  return (
    <QelCard
      header="setup.dashboard"
      description={text(about, name)}
      actions={<QelButton kind="primary" text={action} onClick={() => openApp(app)} />}
    >
      <ProgressBar {...progress} />
    </QelCard>
  );
}

async function standingOf(company: ClientSelectionItem) {
  const offered = (Object.values(setupAreas) as SetupArea[]).filter(
    (setup) => canWorkOn(company, setup) && !isLockedForUser(setup),
  );
  if (offered.length === 0) return undefined;
  const { templates: all } = await progressOf(company.caid);
  const own = all.filter(({ name }) => offered.some(({ template }) => template === name));
  if (own.length === 0 || isComplete(all)) return undefined;
  const completed = sumBy(own, ({ numberOfCompletedActivities }) => numberOfCompletedActivities);
  const canSign = own.some(({ name, isBlocked }) => name === templateNames.signing && !isBlocked);
  return {
    name: company.displayName,
    completed,
    total: sumBy(own, ({ numberOfTotalActivities }) => numberOfTotalActivities),
    ...(canSign &&
    (await checkSignaturePending(workingCompanyOf(company)).catch(Tracker.errors.log))
      ? ({
          about: 'setup.tile.sign',
          action: 'setup.tile.toSign',
          app: 'CsoDocumentSigningApp',
        } as const)
      : ({
          ...nextOf(isDoneForNow(own, all), isFirmsTurn(all), completed > 0),
          app: dashboardAppId,
        } as const)),
  };
}

function nextOf(isDone: boolean, isFirms: boolean, hasBegun: boolean): { about: Key; action: Key } {
  if (isDone)
    return {
      about: isFirms ? 'setup.home.ourTurn.text' : 'setup.home.doneForNow.text',
      action: 'setup.revisit',
    };
  return {
    about: 'setup.tile.text',
    action: hasBegun ? 'setup.tile.continue' : 'setup.tile.start',
  };
}
