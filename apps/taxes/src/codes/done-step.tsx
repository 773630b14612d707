import { openSettings } from '@vandrel/company/open-settings';
import { useText } from '@vandrel/framework/locale';
import { QuonNavContainer } from '@vandrel/quon/react/nav-container';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { ChosenWorkers } from './chosen-workers';
import { useGuide } from './codes-guide';
import { ids } from './ids';
import { titleOf } from './occupation-search';
import type { Key } from './texts/en';

/** The last step, which confirms that the workers have their code and links to the next task. */
export const DoneStep = observer(function DoneStep() {
  const text = useText<Key>();
  const guide = useGuide();
  const { occupation } = guide;
  return (
    <div className="taxes-codes-step" data-testid={ids.done}>
      <PictureBanner
        icon="quon-i-shape-starshining-01"
        title="taxes.codes.done.title"
        text="taxes.codes.done.text"
        data-testid={ids.banner}
        partIds={{ text: `${ids.banner}.bannerDescription` }}
      />
      <ChosenWorkers title="taxes.codes.givenTo" autoId={ids.givenTo}>
        {occupation && titleOf(occupation)}
      </ChosenWorkers>
      <h2 className="taxes-codes-next" data-testid={`${ids.done}.optionsTitle`}>
        {text('taxes.codes.done.next')}
      </h2>
      <QuonNavContainer
        data-testid={`${ids.done}.reviewMissingSOCCodesButton`}
        onQuonEventNavContainerAction={() => void guide.leave()}
      >
        <span slot="caption">{text('taxes.codes.done.more')}</span>
      </QuonNavContainer>
      <QuonNavContainer
        data-testid={`${ids.done}.companyTaxesButton`}
        onQuonEventNavContainerAction={() => openSettings('taxcenter')}
      >
        <span slot="caption">{text('taxes.codes.done.taxCenter')}</span>
      </QuonNavContainer>
    </div>
  );
});
