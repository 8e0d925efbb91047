using cfg;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One line of news, from its arrival to the end of its time.</summary>
public class GameTipItem
{
    private const int MostTexts = 2;

    /// <summary>Who has seen a line that long knows it, and need not see it again.</summary>
    private const float SecondsToRead = 1;

    /// <summary>Later it is no news any more.</summary>
    private const float LongestWait = 8;

    private SceneObject? _shown;
    private Text? _text;
    private RectTransform? _line;
    private float _passedSeconds;
    private float _waitedSeconds;
    private int _shownSecond = -1;

    public GameTips Data { get; private set; } = null!;

    protected string Content { get; private set; } = "";

    /// <summary>The first of its texts as it came.</summary>
    protected string FirstText { get; private set; } = "";

    protected virtual float Seconds => Data.LifeTime;

    /// <summary>What its words go with: whole seconds since it has shown up.</summary>
    protected virtual int Second => (int)_passedSeconds;

    /// <summary>Until it can be read it gives way to larger words in its place.</summary>
    protected virtual bool Waits => true;

    /// <param name="texts">They belong to whoever has the news.</param>
    public void SetData(GameTips data, List<string> texts)
    {
        Data = data;
        FirstText = texts.FirstOrDefault("");
        if (texts.Count > MostTexts)
        {
            Kernel.Log.Error($"News have room for {MostTexts} texts, not for {texts.Count}.");
        }
        else
        {
            Content = texts.Count == 0 ? Texts.Of(data.Content) : Texts.WithTags(data.Content, [.. texts]);
        }
    }

    /// <summary>Once a frame; false when its time is over, or when it cannot be shown.</summary>
    internal bool Show(RectTransform place, float dt)
    {
        if (!_shown)
        {
            _shown = Kernel.Inst.Assets!.InstantiateSync(Data.PrefabPath, place);
            _text = _shown ? new GameTipParts(_shown.Transform).Text : null;
            if (_text?.Rect.Parent is RectTransform line)
            {
                _line = line;
                Voices.Add(line, Waits ? VoiceKind.News : VoiceKind.Notice);
            }
        }
        else if (!Waits || _passedSeconds >= SecondsToRead || Voices.HasRoom(_line!))
        {
            _passedSeconds += dt;
        }
        else
        {
            _waitedSeconds += dt;
        }

        if (!_text || _passedSeconds >= Seconds || _waitedSeconds > LongestWait)
        {
            return false;
        }

        // SPEED: a text is only written when it changes.
        if (Second != _shownSecond)
        {
            _shownSecond = Second;
            _text.Value = TextAt(_shownSecond);
        }

        return true;
    }

    /// <summary>Behind something that matters more; false when it has become old there.</summary>
    internal bool Wait(float dt) => (_waitedSeconds += dt) <= LongestWait;

    internal bool SaysTheSame(GameTipItem other) => Data == other.Data && Content == other.Content;

    internal void Remove()
    {
        if (_shown)
        {
            EngineObject.DestroyNow(_shown);
        }
    }

    /// <param name="second">The current <see cref="Second"/>.</param>
    protected virtual string TextAt(int second) => Content;
}
