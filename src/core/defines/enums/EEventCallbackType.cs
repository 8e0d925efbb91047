namespace Tovan.CoreDefines.Enums;

/// <summary>What a caller wants to hear of its music.</summary>
public enum EEventCallbackType : uint
{
    ALL = 1,
    STOP = 2,
    PLAY = 3,
}
