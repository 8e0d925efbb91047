namespace Tovan.Voice.Rtc;

/// <summary>Told when the connection is to be tuned otherwise.</summary>
public delegate void ChangeQosParamHandler();
