namespace Tovan.Vantorra.Car;

/// <summary>The sliders of both axles, and those that move both at once.</summary>
public sealed class EditorWheelModifys
{
    public readonly EditorWheelModify Front = new();
    public readonly EditorWheelModify Back = new();
    public readonly EditorWheelModify All = new();

    public void ToDefault(CarParameter parameter)
    {
        Front.ToDefault(parameter);
        Back.ToDefault(parameter);
        All.ToDefault(parameter);
    }

    public void OnCurWheelModifyAllChange()
    {
        Front.Copy(All);
        Back.Copy(All);
    }
}
