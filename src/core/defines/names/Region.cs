/*
 * Maps readable names to the short region codes, which have one or two letters.
 */
namespace Tovan.CoreDefines.Consts;

/// <summary>The region codes of the core.</summary>
public static class Region
{
    public const string China = "HW";
    public const string Singapore = "C";
    public const string America = "U";
    public const string Japanese = "J";
    public const string Arab = "A";
    public const string Korea = "K";
    public const string Thai = "T";
    public const string Malay = "M";
    public const string Philippin = "P";
    public const string Vietnam = "V";
    /// <summary>
    /// Compare whole codes: a test for the prefix "T", which is Thai, would match "TR" too.
    /// </summary>
    public const string Turkey = "TR";
}
