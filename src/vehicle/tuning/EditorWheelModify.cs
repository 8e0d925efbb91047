namespace Tovan.Vantorra.Car;

/// <summary>Five sliders, 0 to 1 within what a model allows.</summary>
public sealed class EditorWheelModify
{
    public float RimSizeRange;
    public float WheelWidthRange;
    public float TrackWidthRange;
    public float SuspensionRange;
    public float WheelCamberRange;

    internal ref float this[string property]
    {
        get
        {
            switch (property)
            {
                case nameof(WheelModify.RimSize):
                    return ref RimSizeRange;
                case nameof(WheelModify.WheelWidth):
                    return ref WheelWidthRange;
                case nameof(WheelModify.TrackWidth):
                    return ref TrackWidthRange;
                case nameof(WheelModify.Suspension):
                    return ref SuspensionRange;
                default:
                    return ref WheelCamberRange;
            }
        }
    }

    /// <summary>To where nothing is tuned.</summary>
    public void ToDefault(CarParameter parameter)
    {
        foreach (string name in WheelModify.Names)
        {
            this[name] = parameter.wheelTuningLimit[name].InverseLerp(0);
        }
    }

    public void Copy(EditorWheelModify other)
    {
        foreach (string name in WheelModify.Names)
        {
            this[name] = other[name];
        }
    }
}
