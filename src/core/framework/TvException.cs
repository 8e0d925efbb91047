namespace Tovan.Core;

/// <summary>A failure that a module hands back as a value.</summary>
public class TvException : Exception
{
    public TvException() => InitModule();

    public TvException(string message)
        : base(message) => InitModule();

    public TvException(string message, int errorCode)
        : base(message)
    {
        InitModule();
        ErrorCode = errorCode;
    }

    /// <summary>A bare code: the module stays unnamed.</summary>
    public TvException(int errorCode) => ErrorCode = errorCode;

    public int ErrorCode { get; set; }

    public string? Module { get; set; }

    /// <summary>Names the module that the error belongs to.</summary>
    public virtual void InitModule() => Module = "Tovan.Core";
}
