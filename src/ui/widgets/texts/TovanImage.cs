using Tovan.Engine.Interface;

namespace Qavi;

/// <summary>The game's picture.</summary>
public class TovanImage : Image
{
    private bool _islocalization;

    /// <summary>The picture differs between languages.</summary>
    public bool IsLocalization
    {
        get => _islocalization;
        set => _islocalization = value;
    }
}
