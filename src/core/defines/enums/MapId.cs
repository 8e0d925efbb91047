namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>The worlds that matches are driven in.</summary>
public enum MapId
{
    Test_3x3 = 1,
    Desert_10x10_Test = 2,
    Desert_10x10_Formal = 3,
    FreeRoam_Formal = 4,
}
