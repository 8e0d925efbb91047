using System.Globalization;
using System.Text;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Car;
using Key = Tovan.Engine.Key;

namespace Tovan.Vantorra.Tests;

/// <summary>What each key does, situation by situation. Buttons hear their keys without being clicked, so that a situation stays while all are tried.</summary>
internal sealed class KeyTable(Action frame)
{
    private readonly StringBuilder _lines = new();

    /// <summary>Presses that did two things, and keys that are shown on a button which does not hear them.</summary>
    public List<string> Faults { get; } = [];

    private static CarControllerInput? Hands => SceneObject.FindComponents<CarControllerInput>().FirstOrDefault(static hands => hands.IsActiveAndEnabled);

    public void Add(string situation)
    {
        frame();
        _lines.Append(CultureInfo.InvariantCulture, $"\n## {situation}\n");
        Key[] keys = [.. SceneObject.FindComponents<KeyListener>().SelectMany(static listener => listener.Keys).Concat(KeyBindings.All).Where(static key => key != Key.None).Distinct().Order()];
        foreach (Key key in keys)
        {
            List<string> did = Press(key);
            if (did.Count > 0)
            {
                _lines.Append(CultureInfo.InvariantCulture, $"{key,-17}{string.Join(" + ", did)}\n");
            }

            if (did.Count > 1)
            {
                Faults.Add($"{situation}: {key} does {string.Join(" and ", did)}");
            }
        }
    }

    public override string ToString() => _lines.ToString();

    private List<string> Press(Key key)
    {
        CarControllerInput? hands = Hands;
        List<string> before = StateOf(hands);
        string view = "";
        Action look = () => view = "another view";
        hands?.OnChangeViewAction += look;
        HeldKeys.Change(key, isHeld: true);
        frame();
        List<string> did = [];
        foreach (KeyListener listener in SceneObject.FindComponents<KeyListener>())
        {
            bool isHeard = listener is SheetKeys sheet ? sheet.IsHeld(key) : listener.GetComponent<Selectable>() is { IsPressed: true };
            if (isHeard && listener is not ButtonKeys { SharesWithCar: true })
            {
                did.Add(NameOf(listener.Transform));
            }
        }

        // A letter for a text field is no click.
        List<string> driven = StateOf(hands);
        bool wasTyping = Input.IsTyping;
        Input.IsTyping = true;
        HeldKeys.Change(key, isHeld: false);
        frame();
        Input.IsTyping = wasTyping;
        frame();
        frame();
        hands?.OnChangeViewAction -= look;
        string change = string.Join(", ", driven.Except(before).Append(view).Where(static word => word != ""));
        if (change != "")
        {
            did.Add("the car: " + change);
        }

        return did;
    }

    private static List<string> StateOf(CarControllerInput? hands)
    {
        if (hands is null || hands.carController is not CarController car || !car)
        {
            return [];
        }

        CarLighting? lights = car.GetComponent<CarLighting>();
        return
        [
            hands.Acceleration > 0 ? "throttle" : "",
            hands.BrakeReverse > 0 ? "brake" : "",
            hands.InputHorizontal > 0 ? "right" : hands.InputHorizontal < 0 ? "left" : "",
            hands.HandBrake ? "hand brake" : "",
            hands.Boost ? "nitro" : "",
            lights?.IsLit == true ? "lights on" : "lights off",
            "signals " + lights?.Signal,
        ];
    }

    private static string NameOf(Transform part)
    {
        string name = part.SceneObject.Name;
        for (Transform? at = part.Parent; at is not null; at = at.Parent)
        {
            if (at.SceneObject.Name.EndsWith("Panel(Clone)", StringComparison.Ordinal))
            {
                return at.SceneObject.Name.Replace("(Clone)", "", StringComparison.Ordinal) + "/" + name;
            }
        }

        return name;
    }
}
