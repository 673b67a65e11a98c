/*
 * Declares the requests about signing in, passwords, phone numbers and the user's own data, each
 * with a schema for its input and one for its answer. To reset a forgotten password, a code is
 * requested for a phone, `checkCode` receives it with a proof, and `forgetPassword` then carries
 * the same phone and proof but no code.
 */
import { acting, endpoint, openEndpoint, replacing } from '../core/endpoint'
import { Code, Id, Nothing, Text, Type, Words } from '../core/schema'

/** The MD5 digest of a typed password: no password travels in clear. */
const Digest = Type.String({ maxLength: 32 })
/**
 * Bounds the length only; the pattern of a valid number is `PHONE` in the rules.
 */
const Phone = Type.String({ minLength: 1, maxLength: 11 })
/**
 * There is no lower bound, so an empty code passes the schema.
 */
const SmsCode = Type.String({ maxLength: 6 })
/** A secret of the app that enters a code: what the code proves holds for nobody else. */
const Proof = Type.String({ maxLength: 64, default: '' })

const Token = Type.Object({ access_token: Text })
/** Where messages to a phone go. */
const PushAddress = Type.String({ maxLength: 1000 })

/**
 * A key is the method, one blank and the path, and code that lists the endpoints takes it apart by
 * that. The GET requests wrapped in `acting` answer with `Nothing`: they are called for their
 * effect.
 */
export const account = {
  'POST /login': openEndpoint(
    Type.Object({ username: Type.String({ maxLength: 11 }), password: Digest, clientId: Type.Optional(PushAddress) }),
    Token,
  ),
  'POST /loginByPhone': openEndpoint(
    Type.Object({ phone: Phone, code: SmsCode, clientId: Type.Optional(PushAddress), proof: Proof }),
    Token,
  ),
  'POST /logout': openEndpoint(Type.Object({}), Nothing),
  'GET /getLoginUser': endpoint(
    Type.Object({}),
    Type.Object({
      sysUser: Type.Object({ id: Id, name: Text, orgId: Id, orgName: Text, orgIds: Type.Array(Id), companyId: Id }),
      clientId: Code,
    }),
  ),

  'GET /sms/sendMessage': acting(openEndpoint(Type.Object({ phone: Phone }), Nothing)),
  'POST /checkCode': openEndpoint(Type.Object({ phone: Phone, code: SmsCode, proof: Proof }), Nothing),
  'POST /forgetPassword': openEndpoint(Type.Object({ phone: Phone, password: Digest, proof: Proof }), Nothing),

  'PUT /modifyPassword': endpoint(Type.Object({ username: Text, oldPassword: Digest, password: Digest }), Nothing),
  'GET /sendCurrentUserPhone': acting(endpoint(Type.Object({ phone: Phone }), Nothing)),
  'PUT /modifyPasswordByPhone': endpoint(Type.Object({ phone: Phone, code: SmsCode, password: Digest }), Nothing),
  'GET /sendMsgByPassword': acting(endpoint(Type.Object({ phone: Phone, password: Digest }), Nothing)),
  'PUT /modifyPhoneNumber': endpoint(Type.Object({ phone: Phone, code: SmsCode, password: Digest }), Nothing),

  'PUT /User/modifyPushAddress': endpoint(Type.Object({ clientId: PushAddress }), Nothing),
  'PUT /User/modifyAvatar': replacing(
    endpoint(Type.Object({ id: Id, avatar: Type.String({ format: 'file' }) }), Nothing),
  ),
  'PUT /User/modifySignature': replacing(endpoint(Type.Object({ id: Id, signature: Words(100) }), Nothing)),
  'PUT /User/accountUpdate': endpoint(Type.Object({ id: Id, isDisabled: Type.Literal(1) }), Nothing),
}
