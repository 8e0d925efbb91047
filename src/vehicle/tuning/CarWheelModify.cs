using System.Globalization;
using System.Text;

namespace Tovan.Vantorra.Car;

/// <summary>A player's wheel tuning of one car, and the text in which it travels: 1;f:RimSize:0.100;b:WheelCamber:-5.000</summary>
public sealed class CarWheelModify
{
    public const string Separator1 = ";";
    public const string Separator2 = ":";

    /// <summary>Far beyond what any model allows, but no number that could harm physics on the way.</summary>
    private const float Largest = 1000;

    public readonly int version = 1;
    public readonly WheelModify Front = new();
    public readonly WheelModify Back = new();

    public void Copy(CarWheelModify? modify)
    {
        if (modify is not null)
        {
            Front.Copy(modify.Front);
            Back.Copy(modify.Back);
        }
    }

    public void Copy(CarParameter parameter, EditorWheelModify modify) => Copy(parameter, modify, modify);

    public void Copy(CarParameter parameter, EditorWheelModify modifyFront, EditorWheelModify modifyBack)
    {
        Front.Copy(parameter, modifyFront);
        Back.Copy(parameter, modifyBack);
    }

    public void ToDefault()
    {
        Front.ToDefault();
        Back.ToDefault();
    }

    public bool IsDefault() => Front.IsDefault() && Back.IsDefault();

    public bool Equals(CarWheelModify modify) => Front.Equals(modify.Front) && Back.Equals(modify.Back);

    public override string ToString()
    {
        StringBuilder text = new(version.ToString(CultureInfo.InvariantCulture));
        foreach ((string axle, WheelModify values) in (ReadOnlySpan<(string, WheelModify)>)[("f", Front), ("b", Back)])
        {
            foreach ((string name, string number) in values.GetDatas())
            {
                text.Append(Separator1).Append(axle).Append(Separator2).Append(name).Append(Separator2).Append(number);
            }
        }

        return text.ToString();
    }

    /// <summary>The text comes from other players' games: what is no sound value is logged and left out, and the rest counts.</summary>
    public void SetDataFromString(string? str)
    {
        ToDefault();
        if (string.IsNullOrEmpty(str))
        {
            return;
        }

        string[] items = str.Split(Separator1);
        if (!int.TryParse(items[0], NumberStyles.Integer, CultureInfo.InvariantCulture, out int itsVersion))
        {
            Refuse(items[0]);
            return;
        }

        if (itsVersion != version)
        {
            return;
        }

        foreach (string item in items.AsSpan(1))
        {
            if (!TryRead(item))
            {
                Refuse(item);
            }
        }
    }

    private static void Refuse(string item) => Kernel.Log.Error("CarWheelModify.GetDataFromString: invalid data: " + item);

    private bool TryRead(string item)
    {
        if (item.Split(Separator2) is not [var axle, var name, var number, ..] || axle is not ("f" or "b"))
        {
            return false;
        }

        // Earlier games wrote numbers as their device does: "0,100".
        if (!float.TryParse(number.Replace(',', '.'), NumberStyles.Float, CultureInfo.InvariantCulture, out float value) || !(MathF.Abs(value) <= Largest))
        {
            return false;
        }

        (axle == "f" ? Front : Back)[name] = value;
        return true;
    }
}
