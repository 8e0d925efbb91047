using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>How money and prices are written on all screens.</summary>
public static class Coins
{
    /// <summary>For texts that are made from a format.</summary>
    public const string Format = "{0:N0}";

    /// <summary>1,234.</summary>
    public static string Of(long number) => UIUtils.GetStringByThousandNotation(number);

    /// <summary>+1,234 or -1,234.</summary>
    public static string Change(long number) => number < 0 ? Of(number) : "+" + Of(number);
}
