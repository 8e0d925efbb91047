namespace Tovan.Engine;

/// <summary>The 32 layers of scene objects. Their numbers are fixed: game code uses some of them directly.</summary>
public static class Layers
{
    public const int Default = 0;
    public const int IgnoreRaycast = 2;
    public const int Building = 16;
    public const int Ui = 5;
    public const int Ground = 6;

    /// <summary>Game code tests for cars by a bitwise AND of layer numbers, so no other collider's number may have bit 3 set.</summary>
    public const int CarBody = 8;

    private static readonly string?[] s_names =
    [
        "Default", "TransparentFX", "Ignore Raycast", "Terrain", "CarWheel", "UI", "Ground", "InteractItem",
        "CarBody", "Qavi3DLayer", null, null, null, null, null, null,
        "Building", "EnvironmentItem", "EnvironmentItemFragment", "AIDetection", "AddCol", "Ghost", null, null,
        null, null, null, null, null, null, null, null,
    ];

    /// <summary>The number of a layer, or -1 when no layer has this name.</summary>
    public static int Number(string name) => Array.IndexOf(s_names, name);

    public static string NameOf(int number) => (uint)number < 32 ? s_names[number] ?? "" : "";

    /// <summary>A bit for each named layer; unknown names add nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names)
        {
            int number = Number(name);
            if (number >= 0)
            {
                mask |= 1 << number;
            }
        }

        return mask;
    }
}
