/*
 * Writes a car's level as culture-independent text and turns on the one background that matches
 * the quality QualityOf gives for it.
 */
using System.Globalization;
using Tovan.Core.Extends;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamePlay;

/// <summary>The level of a car; the plate's colour tells its class.</summary>
public sealed class LevelPlate(LevelPlateParts plate, Text number)
{
    private int _level;

    public void Show(int level)
    {
        // The same level again changes nothing, so Show may be called often.
        if (_level == level)
        {
            return;
        }

        _level = level;
        number.Value = level.ToString(CultureInfo.InvariantCulture);
        int quality = TeamHUDPlayerItem.QualityOf(level);
        // A quality outside 1 to 4 leaves all four backgrounds off.
        plate.LevelBg1.SetActive(quality == 1);
        plate.LevelBg2.SetActive(quality == 2);
        plate.LevelBg3.SetActive(quality == 3);
        plate.LevelBg4.SetActive(quality == 4);
    }
}
