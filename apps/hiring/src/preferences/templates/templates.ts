import { Action } from '@vandrel/framework/action';
import { trackOutcome } from '@vandrel/framework/analytics';
import { ensureDeleted } from '@vandrel/framework/answers';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { tellChange } from '@vandrel/framework/eventing';
import { list } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { makeObservable, observableRef } from 'mobx';
import type { PipelineTemplate } from '../../records';
import type { PreferenceDrawerContext } from '../cards';
import { HIRING_PREFERENCES_CHANGED, preferencesService } from '../client';
import { preferenceAnalytics } from '../preference-analytics';
import type { Key } from '../texts/en';
import { askToDelete } from './deletion';
import { templateAnalytics } from './process-analytics';
import { loadTemplates } from './process-storage';
import { TemplateMenu, TemplateName } from './template-cells';

const textOf = translator<Key>();

export class Templates {
  readonly messages = 'hiringTemplates';
  /** The number of all templates, without a search. */
  count = 0;
  readonly drawer = new DrawerBase<PreferenceDrawerContext>({
    onLeave: ({ cause }) => cause === 'back' && preferenceAnalytics.goBack(this.count),
  });
  readonly list = list<PipelineTemplate>()({
    key: ({ id }) => id,
    load: ({ caid }) => this.load(caid),
    columns: {
      name: { text: 'process.name', search: true, draw: TemplateName },
      menu: { text: 'process.options', hasTools: true, draw: TemplateMenu },
    },
    follows: HIRING_PREFERENCES_CHANGED,
  });
  readonly removing = new Action(
    (template: PipelineTemplate) => this.remove(template),
    this.messages,
  );

  constructor() {
    makeObservable(this, { count: observableRef });
  }
  connect(place: Place) {
    void this.drawer.register(this, { id: place.id });
    return this.list.connect(place);
  }

  add = (): void => {
    templateAnalytics.add(this.count);
    void this.drawer.open(
      'vandrel.app.candidatemanagement.drawers.hiringProcess',
      this.drawer.context!,
    );
  };
  edit = (template: PipelineTemplate): void => {
    templateAnalytics.edit(this.count, template.name);
    void this.drawer.open('vandrel.app.candidatemanagement.drawers.hiringProcess', {
      ...this.drawer.context!,
      template,
    });
  };

  private async load(caid: string): Promise<PipelineTemplate[]> {
    const templates = await loadTemplates(caid);
    this.count = templates.length;
    return templates;
  }

  private async remove({ id, name }: PipelineTemplate) {
    templateAnalytics.askToDelete(name);
    const answer = await askToDelete('process.delete.text', 'process.delete.header', name);
    if (answer !== VandrelMessageConfirmDelete.DELETE) {
      const isByButton = answer === VandrelMessageConfirmDelete.CANCEL;
      templateAnalytics.cancelDelete(name, isByButton);
      return;
    }
    const { caid } = this.drawer.context!;
    // A colleague may have deleted the other templates. The last one must stay, because new jobs
    // need it.
    const templates = await loadTemplates(caid);
    if (templates.length < 2) return tellChange(HIRING_PREFERENCES_CHANGED);
    const isStillThere = async () => {
      const templates = await loadTemplates(caid);
      return templates.some((template) => template.id === id);
    };
    const removal = ensureDeleted(
      preferencesService.removeTemplate({ caid, templateId: id }),
      isStillThere,
    );
    await trackOutcome(removal, (isDone) => templateAnalytics.remove(name, isDone));
    void toast(textOf('process.deleted', name));
  }
}
