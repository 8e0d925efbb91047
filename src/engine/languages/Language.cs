namespace Tovan.Engine;

/// <summary>A language that texts are written in: "Arabic", "ar".</summary>
public sealed record Language(string Name, string Code)
{
    /// <summary>By the first two letters of the code.</summary>
    public bool IsRightToLeft => IsWrittenRightToLeft(Code);

    public static bool IsWrittenRightToLeft(string code) => code.Length >= 2 && code[..2] is "ar" or "fa" or "he" or "ur" or "yi" or "ps" or "sd" or "ug" or "dv";
}
