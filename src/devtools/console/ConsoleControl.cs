using Qavi;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Debug;

/// <summary>A row of the console: a control by its name in the layout, and what it does.</summary>
internal sealed class ConsoleControl
{
    private readonly Action<DebugPanel, Transform> _wire;
    private readonly Action<DebugPanel, Transform>? _show;

    private ConsoleControl(string name, Action<DebugPanel, Transform> wire, Action<DebugPanel, Transform>? show = null) => (Name, _wire, _show) = (name, wire, show);

    /// <summary>With that of its parent where several have the same.</summary>
    public string Name { get; }

    public bool IsTyped { get; private init; }

    /// <summary>What the tool would need and this game does not have; the control says so.</summary>
    public string? Lack { get; private init; }

    public static ConsoleControl Press(string name, Action run) => Press(name, _ => run());

    public static ConsoleControl Press(string name, Action<DebugPanel> run) => new(name, (panel, at) => Part<Button>(at).Clicked.Add(() => run(panel)));

    /// <summary>Raises the event that the layout gives it.</summary>
    public static ConsoleControl Raise(string name) => new(name, static (_, _) => { });

    public static ConsoleControl Switch(string name, Func<bool> read, Action<bool> write) => Switch(name, _ => read(), (_, isOn) => write(isOn));

    public static ConsoleControl Switch(string name, Func<DebugPanel, bool> read, Action<DebugPanel, bool> write) => new(
        name,
        (panel, at) => Part<Toggle>(at).Changed.Add(isOn =>
        {
            write(panel, isOn);
            panel.RefreshChoices();
        }),
        (panel, at) => Part<Toggle>(at).SetSilently(read(panel)));

    /// <summary>Takes effect with every character; a text that is no fitting value changes nothing.</summary>
    public static ConsoleControl Type(string name, Func<string> read, Action<string> write) => new(
        name,
        (_, at) => Part<InputField>(at).Changed.Add(write),
        (_, at) => Part<InputField>(at).SetSilently(read())) { IsTyped = true };

    /// <summary>Waits for the button beside it.</summary>
    public static ConsoleControl Note(string name, Func<string>? read = null) => new(name, static (_, _) => { }, read is null ? null : (_, at) => Part<InputField>(at).SetSilently(read())) { IsTyped = true };

    public static ConsoleControl Choose(string name, IEnumerable<string> options, Func<int> read, Action<int> write) => new(
        name,
        (panel, at) =>
        {
            Part<DropDown>(at).SetOptions(options.Select(static text => new DropDownOption { Text = text }));
            Part<DropDown>(at).Changed.Add(index =>
            {
                write(index);
                panel.RefreshChoices();
            });
        },
        (_, at) => Part<DropDown>(at).SetSilently(read()));

    /// <summary>A choice that waits for the button beside it.</summary>
    public static ConsoleControl Pick(string name, IEnumerable<string> options, Func<int> read) => new(
        name,
        (_, at) => Part<DropDown>(at).SetOptions(options.Select(static text => new DropDownOption { Text = text })),
        (_, at) => Part<DropDown>(at).SetSilently(read())) { IsTyped = true };

    public static ConsoleControl Slide(string name, Func<float> read, Action<float> write) => new(
        name,
        (_, at) => Part<Slider>(at).Changed.Add(value =>
        {
            write(value);
            Part<Slider>(at).SetSilently(read());
        }),
        (_, at) => Part<Slider>(at).SetSilently(read()));

    public static ConsoleControl Missing(string name, string lack) => new(name, (_, at) =>
    {
        switch (at.GetComponent<Selectable>())
        {
            case Button button:
                button.Clicked.Add(() => Tip.Show(lack));
                break;
            case Toggle toggle:
                toggle.Changed.Add(_ => Tip.Show(lack));
                break;
            case InputField field:
                field.IsReadOnly = true;
                field.Value = lack;
                break;
            case DropDown choice:
                choice.SetOptions([new DropDownOption { Text = lack }]);
                break;
        }
    })
    { Lack = lack };

    public void Wire(DebugPanel panel)
    {
        _wire(panel, Find(panel));
        Show(panel);
    }

    /// <summary>Reads the value again, without an effect.</summary>
    public void Show(DebugPanel panel) => _show?.Invoke(panel, Find(panel));

    public Transform Find(DebugPanel panel) =>
        panel.OwnerRectTransform.FindChildByName(Name) ?? throw new InvalidOperationException($"The console has no '{Name}'.");

    private static T Part<T>(Transform at) where T : Component => at.GetComponent<T>() ?? throw new InvalidOperationException($"'{at.Name}' is no {typeof(T).Name}.");
}
