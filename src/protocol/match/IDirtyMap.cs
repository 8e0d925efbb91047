using Google.Protobuf.Collections;

namespace Tovan.Vantorra.Network;

/// <summary>A message of the match state that tells which of its fields the last diff wrote.</summary>
public interface IDirtyMap
{
    /// <summary>Field number to true; a field that is missing, or false, was not written.</summary>
    MapField<int, bool> DirtyFieldMap { get; }
}
