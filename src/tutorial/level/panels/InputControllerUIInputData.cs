namespace Tovan.Vantorra.Tutorial;

/// <summary>Which keys of the lessons' display are held.</summary>
public record struct InputControllerUIInputData(bool turningLeft, bool turningRight, bool accelerationOn, bool brakeReverseOn, bool handBrake)
{
    public void ClearData() => this = default;
}
