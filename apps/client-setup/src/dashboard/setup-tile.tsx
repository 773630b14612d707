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
import { loadProgress } from '../frame/progress';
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
  const tile = useTile({ load: loadTile, follows: [SETUP_PROGRESS_CHANGED, SIGNING_CHANGED] });
  if (!tile) return null;
  const { companyName, description, buttonText, appId, completed, total } = tile;
  return (
    <QelCard
      header="setup.dashboard"
      description={text(description, companyName)}
      actions={<QelButton kind="primary" text={buttonText} onClick={() => openApp(appId)} />}
    >
      <ProgressBar completed={completed} total={total} />
    </QelCard>
  );
}

async function loadTile(company: ClientSelectionItem) {
  const allAreas: SetupArea[] = Object.values(setupAreas);
  const ownAreas = allAreas.filter((area) => canWorkOn(company, area) && !isLockedForUser(area));
  if (ownAreas.length === 0) return undefined;
  const { templates } = await loadProgress(company.caid);
  const ownTemplates = templates.filter(({ name }) =>
    ownAreas.some(({ templateName }) => templateName === name),
  );
  if (ownTemplates.length === 0 || isComplete(templates)) return undefined;
  const facts = {
    companyName: company.displayName,
    completed: sumBy(ownTemplates, (template) => template.numberOfCompletedActivities),
    total: sumBy(ownTemplates, (template) => template.numberOfTotalActivities),
  };
  const isSigningOpen = ownTemplates.some(
    ({ name, isBlocked }) => name === templateNames.signing && !isBlocked,
  );
  const needsSignature =
    isSigningOpen &&
    (await checkSignaturePending(workingCompanyOf(company)).catch(Tracker.errors.log));
  if (needsSignature)
    return {
      ...facts,
      description: 'setup.tile.sign',
      buttonText: 'setup.tile.toSign',
      appId: 'CsoDocumentSigningApp',
    } as const;
  const isDone = isDoneForNow(ownTemplates, templates);
  const doneText = isFirmsTurn(templates)
    ? 'setup.home.ourTurn.text'
    : 'setup.home.doneForNow.text';
  const openButtonText = facts.completed > 0 ? 'setup.tile.continue' : 'setup.tile.start';
  return {
    ...facts,
    description: isDone ? doneText : 'setup.tile.text',
    buttonText: isDone ? 'setup.revisit' : openButtonText,
    appId: dashboardAppId,
  } as const;
}
