/*
 * Caches engine layer lookups in static readonly fields, so later changes to the engine's layers
 * do not reach them. The alias is needed because this class is itself called Layers and would
 * otherwise hide the engine's.
 */
using EngineLayers = Tovan.Engine.Layers;

namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The layers that game rules ask about, looked up once by name.</summary>
public static class Layers
{
    public static readonly int Default = EngineLayers.Number("Default");
    public static readonly int Ground = EngineLayers.Number("Ground");
    /// <summary>
    /// Ground and InteractItem are looked up both by Number and by Mask; take the field in the form
    /// that the called method expects.
    /// </summary>
    public static readonly int GroundMask = EngineLayers.Mask("Ground");
    public static readonly int InteractItem = EngineLayers.Number("InteractItem");
    public static readonly int InteractItemMask = EngineLayers.Mask("InteractItem");
    public static readonly int EnvironmentItem = EngineLayers.Number("EnvironmentItem");
    public static readonly int IgnoreRaycast = EngineLayers.Number("Ignore Raycast");
    public static readonly int AIDetection = EngineLayers.Number("AIDetection");
    public static readonly int CarBody = EngineLayers.Number("CarBody");
    public static readonly int CarWheel = EngineLayers.Number("CarWheel");
    public static readonly int Building = EngineLayers.Number("Building");
    public static readonly int EnvironmentItemFragment = EngineLayers.Number("EnvironmentItemFragment");
    public static readonly int AddCol = EngineLayers.Number("AddCol");
}
