namespace Tovan.Engine.Sound;

/// <summary>When an emitter plays or stops by itself.</summary>
public enum EmitterMoment
{
    /// <summary>Only when told.</summary>
    None,
    Started,
    Enabled,
    Disabled,
    Destroyed,
}
