/** Scheme, host and port at the start of a text; host and port may be wildcards. */
export const originPattern = /^(?:http|ws)(s?):\/\/((?:\*\.)?[\w.-]+(?::(?:\d+|\*))?)(?=$|[/?#])/i;
