import { asSearchText } from '@vandrel/core/search-text';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { translator } from '@vandrel/framework/locale';
import { CANDIDATES_CHANGED } from '../../candidates/client';
import { hiringService } from '../../client';
import type { PipelineTemplate } from '../../records';
import { preferencesService } from '../client';
import type { TemplateDraft } from '../records';
import type { Key } from '../texts/en';
import { draftOf, formOf, type JobOfProcess, type ProcessForm } from './process-form';

const textOf = translator<Key>();

export const loadTemplates = async (caid: string): Promise<PipelineTemplate[]> =>
  await hiringService.templates({ caid });

/** Returns an error that is shown next to the name field. */
function nameTakenError(name: string) {
  const messageId: Key = 'process.name.taken';
  return objection({
    messageId,
    messageText: textOf(messageId, name),
    entityIdList: [{ entityKey: 'name' }],
  });
}

/** Loads and saves a process. Templates and jobs store it in different ways. */
export interface ProcessStorage {
  /** Returns the current version, or undefined for a new process. */
  read(): Promise<ProcessForm> | undefined;
  save(form: ProcessForm): Promise<unknown>;
}

async function readTemplate(caid: string, templateId: string): Promise<ProcessForm> {
  const templates = await loadTemplates(caid);
  const current = templates.find(({ id }) => id === templateId);
  if (!current) throw objection('process.gone');
  return formOf(current);
}

/** Stores a template. Its name must be unique, because users choose templates by name. */
export function templateStorage(
  caid: string,
  template: PipelineTemplate | undefined,
): ProcessStorage {
  const change = ({ id }: PipelineTemplate, draft: TemplateDraft) =>
    preferencesService.saveTemplate({ caid, templateId: id }, draft);
  /** The template itself may have the name. A new one gets its ID from the first save. */
  let ownId = template?.id;
  const checkName = async ({ name }: TemplateDraft) => {
    const isTaken = (one: PipelineTemplate) =>
      one.id !== ownId && asSearchText(one.name) === asSearchText(name);
    const templates = await loadTemplates(caid);
    if (templates.some(isTaken)) throw nameTakenError(name);
  };
  const creation = new IdempotentSave<TemplateDraft, PipelineTemplate | undefined>({
    create: (draft, requestId) => preferencesService.addTemplate({ caid }, { ...draft, requestId }),
    find: () => loadTemplates(caid),
    isIt: ({ name }, draft) => name === draft.name,
    async change(stored, draft) {
      ownId = stored.id;
      await checkName(draft);
      return change(stored, draft);
    },
  });
  return {
    read: () => (template ? readTemplate(caid, template.id) : undefined),
    async save(form) {
      const draft = draftOf(form);
      // If a response was lost, this template may already exist, and would count as a duplicate.
      if (!creation.isInDoubt) await checkName(draft);
      return template ? change(template, draft) : creation.save(draft);
    },
  };
}

/**
 * Stores the process of a single job. It is a copy of the template's stages, and shows the
 * template's name as long as the template exists.
 */
export function jobProcessStorage(
  caid: string,
  { id: jobPostId, onSaved }: JobOfProcess,
): ProcessStorage {
  return {
    async read() {
      const [{ stages, hiringPipelineTemplateId }, templates] = await Promise.all([
        hiringService.posting({ caid, jobPostId }),
        loadTemplates(caid).catch(
          logAndSwallow('The stages say enough without the name of their template.'),
        ),
      ]);
      const template = templates?.find(({ id }) => id === hiringPipelineTemplateId);
      return formOf({ stages, name: template?.name });
    },
    async save(form) {
      const { stages } = draftOf(form);
      await preferencesService.saveStages({ caid, jobPostId }, { stages });
      onSaved?.(stages);
      // Candidates are shown with the names of their stages, so they have to reload.
      tellChange(CANDIDATES_CHANGED);
    },
  };
}
