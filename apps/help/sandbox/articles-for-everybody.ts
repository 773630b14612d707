import {
  appLink,
  bulletList,
  headedSection,
  orderedList,
  textParagraphs,
  type Written,
} from './article';

const profile = 'Choose your name at the top of the page, and then “Your profile”.';
const profileEs = 'Elija su nombre en la parte superior de la página y luego “Su perfil”.';

const employees: Written['userTypes'] = ['employee'];

/** Articles for all users, about signing in, pay, time and documents. */
export const articlesForEverybody: readonly Written[] = [
  {
    id: 'forgotten-password',
    topic: 'SIGN_IN',
    ageInDays: 12,
    en: {
      title: 'Reset your password',
      summary: 'Choose a new one with a code that we send you.',
      body:
        orderedList(
          'On the sign-in page, choose the forgotten password link.',
          'Enter your user name. We’ll send a code to the email address or phone number we have on file.',
          'Enter the code within ten minutes, and choose a new password.',
        ) +
        textParagraphs(
          'If your address or phone has changed, an administrator of your company can correct it for you.',
        ),
    },
    es: {
      title: 'Restablecer su contraseña',
      summary: 'Elija una contraseña nueva con un código que le enviamos.',
      body:
        orderedList(
          'En la página de inicio de sesión, elija el enlace para contraseñas olvidadas.',
          'Ingrese su nombre de usuario. Enviamos un código al correo o teléfono que tenemos de usted.',
          'Ingrese el código en un plazo de diez minutos y elija una contraseña nueva.',
        ) +
        textParagraphs(
          'Si su correo o teléfono ha cambiado, un administrador de su empresa puede corregirlo.',
        ),
    },
  },
  {
    id: 'locked-account',
    topic: 'SIGN_IN',
    ageInDays: 40,
    en: {
      title: 'Your account is locked',
      summary: 'Why it’s locked, and how to unlock it.',
      body: textParagraphs(
        'After five wrong passwords in a row, we lock your account so that no one can guess your password.',
        'To unlock it, choose a new password, or ask an administrator of your company to unlock it for you.',
      ),
    },
    es: {
      title: 'Su cuenta está bloqueada',
      summary:
        'Tras cinco contraseñas incorrectas, la cuenta se bloquea para que nadie siga adivinando.',
      body: textParagraphs(
        'Tras cinco contraseñas incorrectas seguidas, su cuenta se bloquea, también para la contraseña correcta.',
        'Así nadie puede adivinarla.',
        'Elija una contraseña nueva para desbloquearla, o pídaselo a un administrador de su empresa.',
      ),
    },
  },
  {
    id: 'code-not-received',
    topic: 'SIGN_IN',
    ageInDays: 75,
    en: {
      title: 'The sign-in code doesn’t arrive',
      summary: 'Where to look for it, and how to get a new one.',
      body: bulletList(
        'Wait a minute: some phone networks are slow.',
        'Check your spam folder.',
        'Request a new code. Only the latest one works.',
        'If we have both your email address and your phone number, try the other one.',
      ),
    },
    es: {
      title: 'El código de acceso no llega',
      summary: 'Dónde puede estar el código y cómo obtener otro.',
      body: bulletList(
        'Espere un minuto: algunas redes telefónicas son lentas.',
        'Revise la carpeta de correo no deseado.',
        'Pida otro código. Solo funciona el último.',
        'Elija el otro medio, si nos ha dado tanto un correo como un teléfono.',
      ),
    },
  },
  {
    id: 'first-sign-in',
    topic: 'SIGN_IN',
    ageInDays: 9,
    en: {
      title: 'Sign in for the first time',
      summary: 'Use the invitation from your company.',
      body:
        orderedList(
          'Open the invitation from your company.',
          'Enter your last name and the last four digits of your Social Security number.',
          'Choose a user name and a password.',
        ) +
        textParagraphs(
          'Invitations expire after 30 days. If yours has expired, ask your company for a new one.',
        ),
    },
    es: {
      title: 'Iniciar sesión por primera vez',
      summary: 'Su empresa le invita. La invitación contiene todo lo que necesita.',
      body:
        orderedList(
          'Abra la invitación que le ha enviado su empresa.',
          'Diga quién es: su apellido y los últimos cuatro dígitos de su número de Seguro Social.',
          'Elija un nombre de usuario y una contraseña.',
        ) +
        textParagraphs(
          'La invitación vale 30 días. Si la suya es más antigua, pida otra a su empresa.',
        ),
    },
  },
  {
    id: 'read-check-stub',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 21,
    en: {
      title: 'Read your check stub',
      summary: 'What the figures on a check stub mean, and where to find older ones.',
      body:
        textParagraphs(
          `Under ${appLink('CHECK_STUBS_EMP', 'Pay')} you’ll find a check stub for each payday, starting with the latest.`,
        ) +
        '<table><tbody>' +
        '<tr><th scope="row">Gross pay</th><td>Everything you earned in the pay period.</td></tr>' +
        '<tr><th scope="row">Taxes</th><td>The amounts withheld from your pay and sent to the tax agencies.</td></tr>' +
        '<tr><th scope="row">Deductions</th><td>Your share of insurance, retirement contributions and similar costs.</td></tr>' +
        '<tr><th scope="row">Net pay</th><td>The amount you receive.</td></tr>' +
        '</tbody></table>',
    },
    es: {
      title: 'Leer su talón de pago',
      summary: 'Qué significan las cifras de un talón y dónde encontrar los anteriores.',
      body:
        textParagraphs(
          `En ${appLink('CHECK_STUBS_EMP', 'Pago')} encontrará un talón por cada día de pago, primero el más reciente.`,
        ) +
        '<table><tbody>' +
        '<tr><th scope="row">Pago bruto</th><td>Todo lo que ha ganado en el período de pago.</td></tr>' +
        '<tr><th scope="row">Impuestos</th><td>Lo que se retiene y se paga por usted a las agencias tributarias.</td></tr>' +
        '<tr><th scope="row">Deducciones</th><td>Su parte del seguro, de la jubilación y similares.</td></tr>' +
        '<tr><th scope="row">Pago neto</th><td>Lo que usted recibe.</td></tr>' +
        '</tbody></table>',
    },
  },
  {
    id: 'next-payday',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 2,
    en: {
      title: 'When you get paid',
      summary: 'How to find out when your next payday is.',
      body: textParagraphs(
        'Your company sets its paydays. Ask whoever runs payroll there when the next one is.',
        `Under ${appLink('CHECK_STUBS_EMP', 'Pay')} you’ll find the paydays you’ve had so far. Most companies keep to the same rhythm, such as every other Thursday.`,
      ),
    },
    es: {
      title: 'Cuándo le pagan',
      summary: 'Cómo saber cuál es su próximo día de pago.',
      body: textParagraphs(
        'Los días de pago los fija su empresa. Pregunte a quien procesa allí la nómina cuál es el próximo.',
        `En ${appLink('CHECK_STUBS_EMP', 'Pago')} están los días de pago que ya pasaron. La mayoría de las empresas mantiene el mismo ritmo, por ejemplo, cada dos jueves.`,
      ),
    },
  },
  {
    id: 'direct-deposit',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 33,
    en: {
      title: 'Change the bank account for your pay',
      summary: 'Your company enters the new account, and you approve it.',
      body:
        orderedList(
          'Give an administrator of your company the routing number and account number of your new account. Both are at the bottom of your checks.',
          'Approve the change when we ask you to.',
        ) +
        textParagraphs(
          'Your company may have to approve it, too. Until then, your pay goes to the old account. Keep that account open until your first pay arrives in the new one.',
        ),
    },
    es: {
      title: 'Cambiar la cuenta bancaria que recibe su pago',
      summary: 'Su empresa ingresa la cuenta nueva y usted la aprueba.',
      body:
        orderedList(
          'Indique a los administradores de su empresa el número de ruta y el de cuenta de la cuenta nueva. Ambos están al pie de un cheque del banco.',
          'Apruebe el cambio cuando se lo pidamos.',
        ) +
        textParagraphs(
          'Es posible que también deba aprobarlo su empresa. Hasta entonces, su pago va a la cuenta anterior. Manténgala abierta hasta que llegue el primer pago.',
        ),
    },
  },
  {
    id: 'address',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 21,
    en: {
      title: 'Change your address',
      summary: 'If you’ve moved, enter your new address in your profile.',
      body:
        orderedList(
          profile,
          'Choose “Edit address”.',
          'Enter the new address and the date of your move.',
        ) +
        textParagraphs(
          'If you don’t see “Edit address”, give the new address to an administrator of your company.',
          'Do this before the next payday. Your address affects which taxes are withheld from your pay, and where we send your W-2.',
        ),
    },
    es: {
      title: 'Cambiar su dirección',
      summary: 'Cuando se mude, escriba la dirección nueva en su perfil.',
      body:
        orderedList(
          profileEs,
          'Elija “Editar la dirección”.',
          'Escriba la dirección nueva y el día en que se muda.',
        ) +
        textParagraphs(
          'Si no ve “Editar la dirección”, dé la dirección nueva a un administrador de su empresa.',
          'Hágalo antes de la próxima fecha de pago: de donde vive dependen los impuestos que se le retienen y adónde llega su W-2.',
        ),
    },
  },
  {
    id: 'own-tax-id',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 4,
    en: {
      title: 'Add your Social Security number',
      summary: 'Enter it in your profile if it’s missing.',
      body:
        orderedList(
          profile,
          'Choose “Edit” next to your personal details.',
          'Enter all nine digits.',
        ) +
        textParagraphs(
          'If you don’t see “Edit”, give the number to an administrator of your company in person. Never send it by email.',
        ),
    },
    es: {
      title: 'Agregar su número de Seguro Social',
      summary: 'Si falta, escríbalo en su perfil.',
      body:
        orderedList(
          profileEs,
          'Elija “Editar” junto a sus datos personales.',
          'Escriba los nueve dígitos.',
        ) +
        textParagraphs(
          'Si no ve “Editar”, dé el número en persona a un administrador de su empresa. Nunca lo envíe por correo electrónico.',
        ),
    },
  },
  {
    id: 'missing-pay',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 6,
    en: {
      title: 'Your pay didn’t arrive',
      summary: 'What to check when your pay doesn’t come, and whom to ask.',
      body:
        orderedList(
          `Open your latest check stub under ${appLink('CHECK_STUBS_EMP', 'Pay')}, and check its date. Your bank may take until the end of that day.`,
          'If you’ve changed your bank account, check the old one, too. Your pay goes there until you approve the change.',
          'If your pay is still missing the next day, tell an administrator of your company. They can ask us to trace it.',
        ) +
        textParagraphs(
          'If there’s no check stub for that payday, your company hasn’t paid you yet.',
        ),
    },
    es: {
      title: 'Su pago no llegó',
      summary: 'Qué revisar cuando no llega su pago, y a quién preguntar.',
      body:
        orderedList(
          `Abra su último talón en ${appLink('CHECK_STUBS_EMP', 'Pago')} y revise la fecha. Su banco puede tardar hasta el final de ese día.`,
          'Si cambió de cuenta bancaria, revise también la anterior. Su pago va a ella hasta que apruebe el cambio.',
          'Si al día siguiente aún falta, avise a un administrador de su empresa. Puede pedirnos que lo busquemos.',
        ) + textParagraphs('Si no hay un talón de esa fecha, su empresa aún no le ha pagado.'),
    },
  },
  {
    id: 'w2',
    topic: 'PAY',
    ageInDays: 5,
    en: {
      title: 'Get your W-2',
      summary: 'It’s ready by the end of January.',
      body:
        textParagraphs(
          'Your W-2 shows what you earned in a year and which taxes were withheld. You need it for your tax return.',
          `You’ll find it under ${appLink('MY_DOCS', 'My documents')} by the end of January. If you want a paper copy, tell your company.`,
        ) +
        headedSection(
          'If it’s lost or has an error',
          textParagraphs(
            'Tell an administrator of your company. They can open a support ticket to order a new copy or have the error corrected.',
          ),
        ),
    },
    es: {
      title: 'Obtener su W-2',
      summary: 'El formulario W-2 para su declaración está listo a finales de enero.',
      body:
        textParagraphs(
          'Su W-2 dice cuánto ha ganado en un año y qué impuestos se le retuvieron. Lo necesita para su declaración.',
          `Está en ${appLink('MY_DOCS', 'Mis documentos')} a más tardar a finales de enero. Si lo quiere en papel, avise a su empresa.`,
        ) +
        headedSection(
          'Se perdió, o contiene un error',
          textParagraphs(
            'Consulte a su empresa. Sus administradores pueden pedir otra copia con una solicitud de soporte y hacer corregir errores.',
          ),
        ),
    },
  },
  {
    id: 'retirement-savings',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 3,
    en: {
      title: 'Ask about your retirement savings',
      summary: 'Who can tell you your balance, your contributions and what you owe on a loan.',
      body: textParagraphs(
        'Call or email retirement services. They can tell you your balance and what you owe, and change your contributions. You’ll find them under “Your contacts”, at the top of each page.',
        `To see what you contributed on a payday, open its check stub under ${appLink('CHECK_STUBS_EMP', 'Pay')}.`,
      ),
    },
    es: {
      title: 'Preguntar por sus ahorros para la jubilación',
      summary: 'Cuánto ha ahorrado, cuánto aporta y cuánto debe aún de un préstamo.',
      body: textParagraphs(
        'Llame o escriba a los servicios de jubilación: le dicen cuánto ha ahorrado y cuánto debe, y cambian lo que aporta. Los encuentra en Sus contactos, arriba en cada página.',
        `Lo que fue al plan en un día de pago está en su talón, en ${appLink('CHECK_STUBS_EMP', 'Pago')}.`,
      ),
    },
  },
  {
    id: 'tax-withholding',
    topic: 'PAY',
    userTypes: employees,
    ageInDays: 58,
    en: {
      title: 'Change how much tax is withheld',
      summary: 'Review your W-4 after a marriage, a new child or a second job.',
      body:
        textParagraphs(
          'Your W-4 determines how much federal tax is withheld from your pay. Update it when your situation changes.',
        ) +
        orderedList(
          'Ask whoever runs payroll at your company for a new W-4, or download it from irs.gov.',
          'Fill out the form, and sign it.',
          'Give it back to them. They’ll enter it for you.',
        ) +
        textParagraphs(
          'The change applies to your next paycheck after that. We can’t give tax advice. If you’re not sure what to enter, ask a tax advisor.',
        ),
    },
    es: {
      title: 'Cambiar cuánto impuesto se le retiene',
      summary: 'Tras una boda, un hijo o un segundo empleo, revise su W-4.',
      body:
        textParagraphs(
          'Su formulario W-4 decide cuánto impuesto federal se retiene de su pago. Cámbielo cuando cambie su situación.',
        ) +
        orderedList(
          'Pida un nuevo W-4 a quien procesa la nómina en su empresa, o descárguelo de irs.gov.',
          'Complete el formulario y fírmelo.',
          'Devuélvaselo: esa persona lo ingresa por usted.',
        ) +
        textParagraphs(
          'El cambio vale a partir del próximo pago después de que se ingrese.',
          'No podemos asesorarle sobre impuestos: pregunte a un asesor fiscal qué respuestas le convienen.',
        ),
    },
  },
  {
    id: 'clock-in',
    topic: 'TIME',
    userTypes: employees,
    ageInDays: 16,
    en: {
      title: 'Clock in and out',
      summary: 'Record when you work, take a meal break or switch jobs.',
      body:
        orderedList(
          `Open ${appLink('TAHTML_EMP', 'Time')}.`,
          'Choose “Clock in” when you start, and “Clock out” when you’re done.',
          'For a meal break, choose “Start meal” and “End meal”.',
        ) +
        textParagraphs(
          'If your company records your location, allow your browser or phone to share it.',
        ),
    },
    es: {
      title: 'Registrar la entrada y la salida',
      summary: 'Registre cuándo trabaja, come o cambia de puesto.',
      body:
        orderedList(
          `Abra ${appLink('TAHTML_EMP', 'Tiempo')}.`,
          'Elija “Registrar entrada” cuando empiece y “Registrar salida” cuando termine.',
          'Para una comida, elija “Iniciar comida” y “Terminar comida”.',
        ) +
        textParagraphs(
          'Es posible que su empresa pregunte dónde está. En ese caso, permita que su navegador o teléfono lo diga.',
        ),
    },
  },
  {
    id: 'missing-punch',
    topic: 'TIME',
    userTypes: employees,
    ageInDays: 27,
    en: {
      title: 'Fix a missing punch',
      summary: 'Add it before your time card is approved.',
      body:
        textParagraphs(
          'Days with a missing punch are marked on your time card. They can’t be paid until you fix them.',
        ) +
        orderedList(
          'Open the day on your time card.',
          'Add the missing time, and the reason it’s missing.',
        ) +
        textParagraphs(
          'Your supervisor can see the change. If you can’t add the punch yourself, ask them to do it.',
        ),
    },
    es: {
      title: 'Corregir un registro faltante',
      summary: 'Agréguelo antes de que se apruebe su tarjeta de tiempo.',
      body:
        textParagraphs(
          'Un día al que le falta un registro está señalado en su tarjeta de tiempo. No se paga hasta que esté completo.',
        ) +
        orderedList(
          'Abra el día en su tarjeta de tiempo.',
          'Agregue la hora en que empezó o terminó y diga por qué falta.',
        ) +
        textParagraphs(
          'Su supervisor ve el cambio. Si usted no puede agregar el registro, pídaselo.',
        ),
    },
  },
  {
    id: 'request-time-off',
    topic: 'TIME',
    userTypes: employees,
    ageInDays: 48,
    en: {
      title: 'Request time off',
      summary: 'See your balance, send a request, and check its status.',
      body:
        orderedList(
          `Open ${appLink('TAHTML_EMP', 'Time')}, and go to your time off.`,
          'Check your balance for each type, such as vacation or sick leave.',
          'Choose the type and the dates, and send your request.',
        ) +
        textParagraphs(
          'Your supervisor will approve or deny it. Until then, you can change or cancel the request.',
        ),
    },
    es: {
      title: 'Solicitar tiempo libre',
      summary: 'Vea cuántos días tiene, solicite algunos y siga la respuesta.',
      body:
        orderedList(
          `Abra ${appLink('TAHTML_EMP', 'Tiempo')} y, allí, su tiempo libre.`,
          'Vea cuánto tiene de cada tipo: vacaciones, enfermedad y otros.',
          'Elija los días y el tipo, y envíe su solicitud.',
        ) +
        textParagraphs(
          'Su supervisor la responde. Mientras nadie lo haya hecho, puede cambiarla o retirarla.',
        ),
    },
  },
  {
    id: 'sign-document',
    topic: 'DOCUMENTS',
    userTypes: employees,
    ageInDays: 62,
    en: {
      title: 'Sign a document',
      summary: 'Sign documents from your company on your computer or phone.',
      body:
        orderedList(
          `Open ${appLink('MY_DOCS', 'My documents')}. Documents you need to sign are at the top.`,
          'Read the document, and fill it in.',
          'Sign it, and send it. You’ll keep a copy.',
        ) + textParagraphs('If something is wrong, don’t sign. Tell your company.'),
    },
    es: {
      title: 'Firmar un documento',
      summary: 'Firme lo que su empresa le ha enviado, en la computadora o en el teléfono.',
      body:
        orderedList(
          `Abra ${appLink('MY_DOCS', 'Mis documentos')}. Lo que le espera aparece primero.`,
          'Lea el documento y complete lo que se pide.',
          'Fírmelo y envíelo. Usted conserva una copia.',
        ) + textParagraphs('¿Hay algún error? No lo firme y avise a su empresa.'),
    },
  },
];
