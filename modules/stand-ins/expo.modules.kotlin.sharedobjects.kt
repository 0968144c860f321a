package expo.modules.kotlin.sharedobjects

class SharedRef<Type>(val ref: Type)
