/*
 * Declares the control that changes a single translated text, with choices taken from the
 * delivered languages and projects.
 */
import { fileLanguages } from '#shared/languages/file-languages';
import { control } from '../controls/control';
import { choice, dottedPath, text } from '../controls/fields';
import { projects } from './translations';

export const localizationControls = {
  translation: control(
    {
      title: 'Translation',
      description: 'Changes one text. The application gets it at its next start or poll.',
      action: 'Change',
      fields: {
        key: dottedPath('Key', 'CORE.FRAME.OFFLINE_MODE'),
        text: text('Text', 'No connection:'),
        language: choice('Language', fileLanguages),
        project: choice('Project', projects),
      },
    },
    ({ key, text, language, project }, { translations }) => {
      // This only records the change; reading the translations applies it. The key isn't looked
      // up, so an unknown one is accepted and appears as a new text.
      translations.change(project, language, key, text);
      return { message: `Changed ${key} in ${language}.` };
    },
  ),
};
