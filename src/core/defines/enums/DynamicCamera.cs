namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Whether the camera follows the forces on the car.</summary>
public enum DynamicCamera
{
    Disable = 0,
    Enable = 1,
}
