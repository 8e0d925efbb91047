namespace Tovan.CoreDefines.Interfaces;

/// <summary>The wheels of a car as players tune them. Settings go by the names "RimSize", "WheelWidth", "TrackWidth", "Suspension" and "WheelCamber"; 0 is the untuned value of each.</summary>
public interface IWheelTuning
{
    /// <summary>Nothing is tuned.</summary>
    bool IsDefault { get; }

    float this[string setting, bool front] { get; set; }

    /// <summary>How far the model lets a setting go.</summary>
    /// <exception cref="IndexOutOfRangeException">There is no such setting.</exception>
    (float Min, float Max) LimitOf(string setting);

    void ToDefault();

    /// <summary>Brings what was set to the wheels, those that are driven and those that are seen.</summary>
    void UpdateCarWheelModify();
}
