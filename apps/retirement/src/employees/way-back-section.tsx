import { useController } from '@vandrel/framework/controller';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { tabStorage } from '@vandrel/framework/local-storage';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { rels } from '../shared/codes';
import type { CurrentSelection } from '../shared/current-selection';
import { can } from '../shared/remote';
import type { EmployeeDataPageContext } from './entry';
import { ids } from './ids';
import { InformationDialog } from './information-dialog';
import { goBack, type WayBackTarget, wayBackTargets } from './way-back-targets';

interface ReturnProps {
  current: CurrentSelection;
  entry: EmployeeDataPageContext;
}

/**
 * Shown to users who were sent here from another page. It explains what to complete, and has a
 * button that leads back.
 */
export function WayBackSection({ current, entry }: ReturnProps) {
  const way = wayBackTargets[entry.caller ?? ''];
  return way ? <WayBack current={current} entry={entry} way={way} /> : null;
}

/** Opens the information dialog, unless the user has chosen not to see it again. */
class Information {
  constructor(private readonly way: WayBackTarget) {}

  connect() {
    const { flag, dialogId: name } = this.way;
    if (tabStorage.get(flag) === false) return undefined;
    const dialog = inject(IVandrelDialogService).open<boolean>({
      view: InformationDialog,
      data: this.way,
      name,
      closeByEscape: true,
    });
    void dialog.closePromise.then(({ value }) => {
      if (value === true) tabStorage.set(flag, false);
    });
    return () => dialog.close();
  }
}

function WayBack({ current, entry, way }: ReturnProps & { way: WayBackTarget }) {
  const text = useText();
  const place = usePlace();
  const { texts, app } = way;
  return (
    <QuonNotificationBanner data-variant="new" data-testid={ids.EMPLOYEE_DATA.RETURN}>
      <h2 slot="caption" className="quon-heading-04">
        {text(`${texts}Banner`)}
      </h2>
      {can(current.company, rels.census) && <ToComplete current={current} way={way} />}
      {isAppAvailable(app) && (
        <ZrtButton
          data-variant="secondary"
          data-testid={ids.EMPLOYEE_DATA.RETURN_BUTTON}
          onClick={() => goBack(place, current, way, entry)}
        >
          {text(`${texts}Button`)}
        </ZrtButton>
      )}
    </QuonNotificationBanner>
  );
}

function ToComplete({
  current: { plan },
  way,
}: Pick<ReturnProps, 'current'> & { way: WayBackTarget }) {
  const text = useText();
  useController(() => new Information(way));
  return (
    <span slot="description">
      {text(`${way.texts}${plan.companies.length > 1 ? 'Many' : 'One'}`)}
    </span>
  );
}
