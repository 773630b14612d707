import { hashQuery } from '@vandrel/framework/hash-query';

/** Where somebody was before the tickets opened. */
export interface TicketOrigin {
  /** The help center that they came from: a header leads back there. */
  returnApp: 'HelpCenterAdmApp' | 'HLP_CTR_ADM' | undefined;
  isFromReportingApp: boolean;
  /** They want to have W-2s printed again. */
  isAboutReprint: boolean;
}

const reportingMarks = ['app=RPTCTR_HTML', 'app=ReportingApp'];
const reprintMark = 'ReprintW2=true';

/** While an application opens, the address is still that of the former one, or the link by which somebody has come. */
export function currentTicketOrigin(): TicketOrigin {
  const { hash } = location;
  const returnApp = (['HelpCenterAdmApp', 'HLP_CTR_ADM'] as const).find((id) => hash.includes(`app=${id}`));
  const isAboutReprint = hash.includes(reprintMark);
  return {
    returnApp: returnApp ?? (sourceInLink() === 'helpCenter' ? 'HelpCenterAdmApp' : undefined),
    isFromReportingApp: isAboutReprint || reportingMarks.some((mark) => hash.includes(mark)),
    isAboutReprint,
  };
}

function sourceInLink(): unknown {
  const { appContext } = hashQuery.read();
  if (!appContext) return undefined;
  try {
    return JSON.parse(String(appContext))?.source;
  } catch (error) {
    console.error('Failed to parse appContext:', error);
    return undefined;
  }
}
