namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Whose cars show dust, smoke and flames.</summary>
public enum VehicleVFX
{
    Disable = 0,
    Only_Oneself = 1,
    All_Player = 2,
}
