namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>How far the picture blurs towards its edge at speed.</summary>
public enum RadialBlur
{
    Disable = 0,
    Short = 1,
    Long = 2,
}
