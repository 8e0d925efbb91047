using System.Globalization;
using QaviFramework;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The level of a car on a marker; the plate's colour tells its class.</summary>
public sealed class LevelPlate
{
    private const int Classes = 4;

    private readonly Transform?[] _plates = new Transform?[Classes];
    private readonly ShownNumber? _number;

    public LevelPlate(Transform marker)
    {
        for (int i = 0; i < Classes; i++)
        {
            _plates[i] = marker.FindChildByName("LevelBg" + (i + 1).ToString(CultureInfo.InvariantCulture));
        }

        _number = marker.FindChildByName("TextLevel")?.GetComponent<Text>() is { } text ? new ShownNumber(text) : null;
    }

    public void Show(int level)
    {
        _number?.Set(level);
        int quality = TeamHUDPlayerItem.QualityOf(level);
        for (int i = 0; i < Classes; i++)
        {
            _plates[i]?.SetActive(i + 1 == quality);
        }
    }
}
