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
    /// <summary>Of what the car does, that which no button of the display may take away. Lights and gears give way.</summary>
    private static readonly string[] s_driving = ["Accelerate", "BrakeReverse", "SteerLeft", "SteerRight", "HandBrake", "Boost", "ChangeView"];

    private readonly StringBuilder _lines = new();

    /// <summary>Presses that did two things, and gamepad buttons that do something else than the key with the same meaning.</summary>
    public List<string> Faults { get; } = [];

    private static CarControllerInput? Hands => SceneObject.FindComponents<CarControllerInput>().FirstOrDefault(static hands => hands.IsActiveAndEnabled);

    public void Add(string situation)
    {
        frame();
        _lines.Append(CultureInfo.InvariantCulture, $"\n## {situation}\n");
        Dictionary<Key, string> done = [];
        Key[] keys = [.. SceneObject.FindComponents<KeyListener>().SelectMany(static listener => listener.Keys).Concat(KeyBindings.All).Where(static key => key != Key.None).Distinct().Order()];
        foreach (Key key in keys)
        {
            List<string> did = Press(key);
            if (did.Count > 0)
            {
                done[key] = string.Join(" + ", did);
                _lines.Append(CultureInfo.InvariantCulture, $"{key,-17}{done[key]}\n");
            }

            if (did.Count > 1)
            {
                Faults.Add($"{situation}: {key} does {string.Join(" and ", did)}");
            }
        }

        FindDeafButtons(situation, done);
    }

    public override string ToString() => _lines.ToString();

    /// <summary>What the keyboard can do here, the gamepad can: where it cannot, its button has two meanings. Only the way out of a sheet may lie before another.</summary>
    private void FindDeafButtons(string situation, Dictionary<Key, string> done)
    {
        ButtonKeys[] buttons = [.. SceneObject.FindComponents<ButtonKeys>()];
        Key[] waysOut = [.. buttons.Where(static button => button.Keys.Contains(Key.Escape)).SelectMany(static button => button.Keys)];
        IEnumerable<(List<Key>, string)> car = s_driving.Select(static name => KeyBindings.Of(name)).Select(keys => (keys, done.GetValueOrDefault(keys[0], "")));
        foreach ((List<Key> keys, string does) in buttons.Select(static button => (button.Keys, NameOf(button.Transform))).Concat(car.Where(static meaning => meaning.Item2.StartsWith("the car", StringComparison.Ordinal))))
        {
            if (keys.Exists(key => key < Key.MouseLeft && done.GetValueOrDefault(key) == does)
                && keys.Find(key => key >= Key.PadUp && !waysOut.Contains(key) && done.GetValueOrDefault(key) != does) is var deaf and not Key.None)
            {
                Faults.Add($"{situation}: {deaf} is for {does} too, but does {done.GetValueOrDefault(deaf, "nothing")}");
            }
        }
    }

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
        string name = part.SceneObject.Name == "Button" ? part.Parent!.SceneObject.Name + "/Button" : part.SceneObject.Name;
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
