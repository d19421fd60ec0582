// Vant names its components for templates in its own types; this brings them in.
import 'vant'
