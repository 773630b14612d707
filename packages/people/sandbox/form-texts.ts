import type { FormLanguage, TemplateType } from '../src/forms/forms';

/** The data about a person that their forms contain. */
export interface FormFacts {
  name: string;
  taxId: string;
  address: string;
  city: string;
  company: string;
  from: string;
}

interface FormText {
  /** Also the name of the file. */
  title: string;
  /** The text on the first page. */
  about: readonly string[];
  facts: readonly [label: string, fact: keyof FormFacts][];
  /** What the person declares with their signature. */
  declared: readonly string[];
  signature: string;
}

export const formTexts: Record<FormLanguage, Record<TemplateType, FormText>> = {
  en: {
    W4: {
      title: 'Form W-4: Employee’s Withholding Certificate',
      about: [
        'This form tells your employer how much federal income tax to withhold from your pay.',
        'If too little is withheld, you will owe tax when you file your return. If too much is withheld, you will get a refund.',
        'Fill in a new form when your personal or financial situation changes.',
        '',
        'The next page shows what your employer has on file about you. Check it before you sign. If something is wrong, ask your employer to correct it first.',
      ],
      facts: [
        ['Name', 'name'],
        ['Social Security number', 'taxId'],
        ['Address', 'address'],
        ['City, state and ZIP code', 'city'],
        ['Employer', 'company'],
        ['Valid from', 'from'],
      ],
      declared: [
        'Filing status: single, or married filing separately. No other jobs, no dependents, no further adjustments.',
        '',
        'Under penalties of perjury, I declare that this certificate, to the best of my knowledge and belief, is true, correct and complete.',
      ],
      signature: 'Employee’s signature',
    },
    DD: {
      title: 'Direct deposit authorization',
      about: [
        'This form has your pay sent to your bank account instead of paid by check.',
        'Give your employer the routing number and the account number before your first payday. Until then your pay comes as a check.',
        'It stays in effect until you cancel it or give your employer another account.',
        '',
        'The next page shows what your employer has on file about you. Check it before you sign. If something is wrong, ask your employer to correct it first.',
      ],
      facts: [
        ['Name', 'name'],
        ['Address', 'address'],
        ['City, state and ZIP code', 'city'],
        ['Employer', 'company'],
        ['Valid from', 'from'],
      ],
      declared: [
        'I authorize my employer to deposit my pay in the account that I name to them, and to correct deposits that were made by mistake.',
      ],
      signature: 'Employee’s signature',
    },
  },
  es: {
    W4: {
      title: 'Formulario W-4: Certificado de retenciones del empleado',
      about: [
        'Con este formulario le indica a su empleador cuánto impuesto federal sobre los ingresos debe retener de su pago.',
        'Si se retiene muy poco, deberá impuestos al presentar su declaración. Si se retiene demasiado, recibirá un reembolso.',
        'Complete un formulario nuevo cuando cambie su situación personal o financiera.',
        '',
        'La página siguiente contiene lo que su empleador sabe de usted. Revísela antes de firmar. Si algo no es correcto, pida primero que lo corrijan.',
      ],
      facts: [
        ['Nombre', 'name'],
        ['Número de Seguro Social', 'taxId'],
        ['Dirección', 'address'],
        ['Ciudad, estado y código postal', 'city'],
        ['Empleador', 'company'],
        ['Válido desde', 'from'],
      ],
      declared: [
        'Estado civil para la declaración: soltero, o casado que declara por separado. Sin otros empleos, dependientes ni ajustes.',
        '',
        'Bajo pena de perjurio, declaro que este certificado, a mi leal saber y entender, es verídico, correcto y completo.',
      ],
      signature: 'Firma del empleado',
    },
    DD: {
      title: 'Autorización de depósito directo',
      about: [
        'Con este formulario recibe su pago en su cuenta bancaria, y no como cheque.',
        'Indique a su empleador el número de ruta y el de cuenta antes de su primer día de pago. Hasta entonces recibe un cheque.',
        'Es válido hasta que lo revoque o le indique otra cuenta a su empleador.',
        '',
        'La página siguiente contiene lo que su empleador sabe de usted. Revísela antes de firmar. Si algo no es correcto, pida primero que lo corrijan.',
      ],
      facts: [
        ['Nombre', 'name'],
        ['Dirección', 'address'],
        ['Ciudad, estado y código postal', 'city'],
        ['Empleador', 'company'],
        ['Válido desde', 'from'],
      ],
      declared: [
        'Autorizo a mi empleador a depositar mi pago en la cuenta que le indique, y a corregir los depósitos hechos por error.',
      ],
      signature: 'Firma del empleado',
    },
  },
};
