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

interface WayBackSectionProps {
  current: CurrentSelection;
  pageContext: EmployeeDataPageContext;
}
interface WayBackProps extends WayBackSectionProps {
  target: WayBackTarget;
}

/**
 * Shown to users who were sent here from another page. It explains what to complete, and has a
 * button that leads back.
 */
export function WayBackSection({ current, pageContext }: WayBackSectionProps) {
  const target = wayBackTargets[pageContext.caller ?? ''];
  return target ? <WayBack current={current} pageContext={pageContext} target={target} /> : null;
}

/** Opens the information dialog, unless the user has chosen not to see it again. */
class InformationController {
  constructor(private readonly target: WayBackTarget) {}

  connect() {
    const { flag, dialogId: name } = this.target;
    if (tabStorage.get(flag) === false) return undefined;
    const dialog = inject(IVandrelDialogService).open<boolean>({
      view: InformationDialog,
      data: this.target,
      name,
      closeByEscape: true,
    });
    void dialog.closePromise.then(({ value }) => {
      if (value === true) tabStorage.set(flag, false);
    });
    return () => dialog.close();
  }
}

function WayBack({ current, pageContext, target }: WayBackProps) {
  const text = useText();
  const place = usePlace();
  const { texts, app } = target;
  return (
    <QuonNotificationBanner data-variant="new" data-testid={ids.EMPLOYEE_DATA.RETURN}>
      <h2 slot="caption" className="quon-heading-04">
        {text(`${texts}Banner`)}
      </h2>
      {can(current.company, rels.census) && <MissingDataText current={current} target={target} />}
      {isAppAvailable(app) && (
        <ZrtButton
          data-variant="secondary"
          data-testid={ids.EMPLOYEE_DATA.RETURN_BUTTON}
          onClick={() => goBack(place, current, target, pageContext)}
        >
          {text(`${texts}Button`)}
        </ZrtButton>
      )}
    </QuonNotificationBanner>
  );
}

/** Says which data to complete, in the companies of the plan. */
function MissingDataText({ current, target }: Pick<WayBackProps, 'current' | 'target'>) {
  const text = useText();
  useController(() => new InformationController(target));
  const companyCount = current.plan.companies.length > 1 ? 'Many' : 'One';
  return <span slot="description">{text(`${target.texts}${companyCount}`)}</span>;
}
