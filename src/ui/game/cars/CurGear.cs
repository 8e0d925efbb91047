using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>The sign of the gear: one child for each, from reverse and neutral on up.</summary>
public sealed class CurGear
{
    private const int Neutral = 1;

    private readonly Graphic?[] _gearImages;
    private int _index;

    public CurGear(Transform gears) =>
        _gearImages = [.. gears.CopyChildren().Select(static child => child.SceneObject.GetComponentInChildren<Graphic>(includeInactive: true))];

    /// <param name="gear">-1 is reverse. A gear without a sign shows neutral.</param>
    public void SetGear(int gear)
    {
        int index = gear == -1 ? 0 : gear is >= 1 and <= 9 && gear + 1 < _gearImages.Length ? gear + 1 : Neutral;
        for (int i = 0; i < _gearImages.Length; i++)
        {
            if (_gearImages[i] is { } image)
            {
                image.SceneObject.SetActive(i == index);
            }
        }

        _index = index;
    }

    public void SetColor(float r, float g, float b, float a)
    {
        if (_gearImages[_index] is { } image)
        {
            image.Colour = new Colour(r, g, b, a);
        }
    }
}
