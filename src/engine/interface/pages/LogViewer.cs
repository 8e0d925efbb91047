namespace Tovan.Engine.Interface;

/// <summary>Shows the latest lines of the log inside the game, newest first.</summary>
public sealed class LogViewer : Component
{
    private const int MostLines = 60;

    // Lines come from any thread.
    private readonly Queue<string> _lines = new();
    private volatile bool _hasNews;

    /// <summary>The sheet that is switched on and off.</summary>
    public SceneObject? Sheet { get; set; }

    public Text? Lines { get; set; }

    public Button? Close { get; set; }

    public bool IsShowing => Sheet && Sheet.ActiveSelf;

    public void Show() => Switch(true);

    public void Hide() => Switch(false);

    protected override void OnEnabled()
    {
        Log.Written += Note;
        if (Close)
        {
            Close.Clicked.Add(Hide);
        }
    }

    protected override void OnDisabled()
    {
        Log.Written -= Note;
        if (Close)
        {
            Close.Clicked.Remove(Hide);
        }
    }

    protected override void OnLateFrame()
    {
        if (!_hasNews || !IsShowing || !Lines)
        {
            return;
        }

        _hasNews = false;
        lock (_lines)
        {
            Lines.Value = string.Join('\n', _lines.Reverse());
        }
    }

    private void Switch(bool isShown)
    {
        if (Sheet)
        {
            Sheet.SetActive(isShown);
        }
    }

    private void Note(LogLevel level, string text, string? stack)
    {
        lock (_lines)
        {
            _lines.Enqueue(LogText.Line(level, text, stack));
            if (_lines.Count > MostLines)
            {
                _lines.Dequeue();
            }
        }

        _hasNews = true;
    }
}
