using Tovan.Core;

namespace Tovan.Vantorra.Entry;

/// <summary>A failure on the way into the game.</summary>
public sealed class EntryException(string message, int errorCode) : TvException(message, errorCode)
{
    public override void InitModule() => Module = EntryConst.ModuleName;
}
