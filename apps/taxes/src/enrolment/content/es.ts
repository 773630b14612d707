import type { InstructionStep } from '../../shared/instructions';
import { newYorkTaxAgencyId } from '../agencies';
import type { AuthorizationContent, NamedAgency } from './content';

const numbered = (text: string, ...boldTextList: string[]): InstructionStep => ({
  text,
  boldTextList,
  unordered: false,
});
const addAgent = ({ agentId }: NamedAgency) =>
  agentId
    ? numbered('Agréguenos con nuestro número de agente, {{ BOLD }}.', agentId)
    : numbered('Agréguenos como quien paga y declara por su empresa.');
const before = ['Su usuario y contraseña del sitio de la agencia', 'Su número en la agencia'];
const confirm = numbered('Dé acceso a los pagos y las declaraciones, y guarde.');

export const es: AuthorizationContent = {
  usual: (agency) => ({
    before,
    steps: [
      numbered('Inicie sesión en el sitio de {{ BOLD }}.', agency.agencyName),
      numbered(
        'Abra {{ BOLD }}. En algunos sitios se llama “Manage access”.',
        'Third-party access',
      ),
      addAgent(agency),
      confirm,
    ],
    peoSteps: [
      numbered(
        'Pregunte a su organización empleadora (PEO) si paga a {{ BOLD }} con su propio número.',
        agency.agencyName,
      ),
      numbered('Si no lo hace, pídale que nos agregue en el sitio de la agencia.'),
      addAgent(agency),
    ],
    help: [
      {
        text: 'El teléfono de la agencia está en cada una de sus cartas. Pregunte por el acceso de terceros.',
      },
    ],
  }),
  agencies: {
    [newYorkTaxAgencyId]: (agency) => ({
      before,
      steps: [
        numbered('Inicie sesión en su cuenta de empresa de {{ BOLD }}.', 'New York State Tax'),
        numbered('Abra {{ BOLD }} y agregue a un profesional de impuestos.', 'Users and access'),
        addAgent(agency),
        confirm,
      ],
      promptTaxSteps: [
        numbered('Inicie sesión en {{ BOLD }}.', 'PrompTax'),
        numbered(
          'Cancele los pagos que tenga programados ahí; si no, el impuesto se pagaría dos veces.',
        ),
        numbered(
          'Abra su cuenta de empresa y, en {{ BOLD }}, agregue a un profesional de impuestos.',
          'Users and access',
        ),
        addAgent(agency),
        confirm,
      ],
      notice: {
        caption: 'Una autorización para ambas',
        description: 'También vale para la ciudad de Nueva York, cuyos impuestos cobra el estado.',
      },
      help: [
        {
          text: 'La ayuda del estado para empresas atiende en días hábiles. Su número está en su cuenta, en “Contact us”.',
        },
      ],
    }),
  },
};
