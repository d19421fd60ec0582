// The least that a sign-in page can be: the yardstick of `npm run bench`.
import { Button, Field } from 'vant'
import 'vant/es/button/style/index'
import 'vant/es/field/style/index'
import { createApp, h } from 'vue'

createApp(() => [h(Field, { placeholder: '账号' }), h(Field, { type: 'password' }), h(Button, { type: 'primary' }, () => '登录')]).mount('#app')
