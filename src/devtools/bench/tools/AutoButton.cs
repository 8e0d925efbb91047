using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>Prepares a match for tests through the console: nobody disturbs, nothing hurts, and the car is always the same. Sits with the camera.</summary>
public sealed class AutoButton : Component
{
    private static readonly string[] s_lines = ["fa", "mask", "cv 1003"];

    /// <summary>Also among what is switched off.</summary>
    public static SceneObject? FindInactiveObjectByName(string name) => FindInactiveObjectByName<Transform>(name)?.SceneObject;

    public static T? FindInactiveObjectByName<T>(string name) where T : Component =>
        SceneObject.FindComponents<T>(includeInactive: true).FirstOrDefault(part => part.SceneObject.Name == name);

    protected override void OnCreated()
    {
        CarStaticData.Instance.dir_WS = CarStaticData.Dir.Forward;
        if (GetComponent<CameraController>()?.Car?.RB is { } car)
        {
            AssistiveProgram help = car.SceneObject.GetOrAddComponent<AssistiveProgram>();
            help.isPermitE = help.isPermitTab = true;
        }

        if (FindInactiveObjectByName<Toggle>("ToggleEnableDebugMode") is { } debug)
        {
            debug.IsOn = true;
        }

        if (FindInactiveObjectByName<InputField>("InputGM") is not { } field || FindInactiveObjectByName<Button>("BtnDoGM") is not { } button)
        {
            return;
        }

        foreach (string line in s_lines)
        {
            field.Value = line;
            button.Clicked.Invoke();
        }
    }
}
