/** The same with the name of a family in each path: `GET /Plan/findById` for `GET findById`. */
export type Family<Name extends string, Actions> = {
  [
    Action in keyof Actions as Action extends `${infer Method} ${infer Path}` ? `${Method} /${Name}/${Path}` : never
  ]: Actions[Action]
}

/** Endpoints, or their handlers, that several families share, under the paths of one of them. */
export const familyOf = <Name extends string, Actions extends object>(name: Name, actions: Actions) =>
  Object.fromEntries(Object.entries(actions).map(([action, of]) => [action.replace(' ', ` /${name}/`), of])) as Family<
    Name,
    Actions
  >
