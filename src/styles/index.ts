import '@/common/font/iconfont.css'
import './tokens.css'
import './base.css'
import './kit.css'
