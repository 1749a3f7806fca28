import type { Extensions } from '@tiptap/core';
import { Document } from '@tiptap/extension-document';
import { HardBreak } from '@tiptap/extension-hard-break';
import { Text } from '@tiptap/extension-text';
import { UndoRedo } from '@tiptap/extensions';
import { EditingKeys } from './editing-keys';
import { IndentExtension } from './indent';
import { MarkedText } from './marked-text';
import {
  CustomBlockInlineNode,
  CustomBlockNodeBlockContent,
  CustomInlineNodeInlineContent,
  CustomInlineNodeTextContent,
  CustomSVGNode,
  CustomUnknownNode,
  EmailImage,
  EmailLink,
} from './preserving-nodes';
import { ReceivedMarkup } from './received-markup';
import {
  EmailBold,
  EmailBulletList,
  EmailHeading,
  EmailItalic,
  EmailListItem,
  EmailOrderedList,
  EmailParagraph,
  EmailUnderline,
} from './standard-nodes';

/** Where two members would take one element, the earlier one does. */
export const emailSchemaMembers: Extensions = [
  Document,
  Text,
  EmailHeading,
  EmailBold,
  EmailItalic,
  EmailUnderline,
  HardBreak,
  EmailListItem,
  EmailBulletList,
  EmailOrderedList,
  EmailLink,
  EmailParagraph,
  EmailImage,
  CustomBlockNodeBlockContent,
  CustomInlineNodeInlineContent,
  CustomInlineNodeTextContent,
  CustomBlockInlineNode,
  CustomUnknownNode,
  IndentExtension,
  CustomSVGNode,
  ReceivedMarkup,
  MarkedText,
  EditingKeys,
  UndoRedo,
];
