import { Action } from '@vandrel/framework/action';
import { reported } from '@vandrel/framework/analytics';
import { orGone } from '@vandrel/framework/answers';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { tellChange } from '@vandrel/framework/eventing';
import { list } from '@vandrel/framework/list';
import { textBy } from '@vandrel/framework/locale';
import { VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { makeObservable, observableRef } from 'mobx';
import type { PipelineTemplate } from '../../records';
import type { PreferenceContext } from '../cards';
import { HIRING_PREFERENCES, preferencesService } from '../client';
import { preferenceEvents } from '../preference-events';
import type { Key } from '../texts/en';
import { askToDelete } from './deletion';
import { templatesOf } from './kept-processes';
import { templateEvents } from './process-events';
import { TemplateMenu, TemplateName } from './template-cells';

const textOf = textBy<Key>();

/** The hiring processes that a company’s jobs can be given. */
export class Templates {
  readonly messages = 'hiringTemplates';
  /** Of them all. */
  count = 0;
  readonly drawer = new DrawerBase<PreferenceContext>({
    onLeft: ({ cause }) => cause === 'back' && preferenceEvents.goBack(this.count),
  });
  readonly list = list<PipelineTemplate>()({
    key: ({ id }) => id,
    load: ({ caid }) => this.load(caid),
    columns: {
      name: { text: 'process.name', search: true, draw: TemplateName },
      menu: { text: 'process.options', hasTools: true, draw: TemplateMenu },
    },
    follows: HIRING_PREFERENCES,
  });
  readonly removing = new Action((template: PipelineTemplate) => this.remove(template), this.messages);

  constructor() {
    makeObservable(this, { count: observableRef });
  }
  connect(place: Place) {
    void this.drawer.register(this, { id: place.id });
    return this.list.connect(place);
  }

  add = (): void => {
    templateEvents.add(this.count);
    void this.drawer.open('vandrel.app.candidatemanagement.drawers.hiringProcess', this.drawer.context!);
  };
  edit = (template: PipelineTemplate): void => {
    templateEvents.edit(this.count, template.name);
    void this.drawer.open('vandrel.app.candidatemanagement.drawers.hiringProcess', { ...this.drawer.context!, template });
  };

  private async load(caid: string): Promise<PipelineTemplate[]> {
    const all = await templatesOf(caid);
    this.count = all.length;
    return all;
  }

  private async remove({ id, name }: PipelineTemplate) {
    templateEvents.askToDelete(name);
    const answer = await askToDelete('process.delete.text', 'process.delete.header', name);
    if (answer !== VandrelMessageConfirmDelete.DELETE) return templateEvents.keep(name, answer === VandrelMessageConfirmDelete.CANCEL);
    const { caid } = this.drawer.context!;
    // A colleague may have deleted the others: new jobs need one.
    if ((await templatesOf(caid)).length < 2) return tellChange(HIRING_PREFERENCES);
    const isThere = async () => (await templatesOf(caid)).some((template) => template.id === id);
    const removal = orGone(preferencesService.removeTemplate({ caid, templateId: id }), isThere);
    await reported(removal, (isDone) => templateEvents.remove(name, isDone));
    void toast(textOf('process.deleted', name));
  }
}
