import { type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { pull } from 'es-toolkit';
import type { PipelineTemplate } from '../src/records';
import { faultsOf, refuseWith } from './postings-input';
import type { AreaRequest } from './preferences';
import { stageFaults, stagesIn } from './preferences-stages';

const longest = 100;

function contentIn(
  asked: AreaRequest,
  former: PipelineTemplate['stages'] = [],
): Pick<PipelineTemplate, 'name' | 'stages'> {
  const { body, book } = asked;
  const stages =
    stagesIn(body?.stages) ??
    refuse(400, { reason: 'See `TemplateDraft` in `apps/hiring/src/preferences/records`.' });
  const name = `${body.name ?? ''}`.trim();
  const faults = faultsOf([
    [!name, 'name', 'HIRE501'],
    [name.length > longest, 'name', 'HIRE500', longest],
  ]);
  faults.push(...stageFaults(stages, former, book));
  return faults.length > 0 ? refuseWith(faults, asked) : { name, stages };
}

function add(asked: AreaRequest): PipelineTemplate {
  const { book, body } = asked;
  const known = findByRequestId(
    asked,
    body?.requestId,
    book.templates,
    ({ requestId }) => requestId,
  );
  if (known) return known;
  const content = contentIn(asked);
  const template = { ...content, id: book.newId('H'), isDefault: false, requestId: body.requestId };
  book.templates.push(template);
  return template;
}

const about =
  (work: (asked: AreaRequest, template: PipelineTemplate) => unknown) => (asked: AreaRequest) =>
    work(
      asked,
      asked.book.templates.find(({ id }) => id === asked.parameters['templateId']) ?? refuse(404),
    );

const save = (asked: AreaRequest, template: PipelineTemplate): PipelineTemplate =>
  Object.assign(template, contentIn(asked, template.stages));

/** New jobs need a default template. If it is deleted, another one becomes the default. */
function remove({ book: { templates } }: AreaRequest, template: PipelineTemplate): void {
  pull(templates, [template]);
  if (template.isDefault && templates[0]) templates[0].isDefault = true;
}

const templates = '/canman-rem/account/:caid/hiringPipelineTemplate';
export const templateRoutes: Routes<'hiringPreferences'> = {
  [`POST ${templates}`]: add,
  [`PUT ${templates}/:templateId`]: about(save),
  [`DELETE ${templates}/:templateId`]: about(remove),
};
