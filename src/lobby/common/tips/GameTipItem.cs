using cfg;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One line of news, from its arrival to the end of its time.</summary>
public class GameTipItem
{
    private const int MostTexts = 2;

    private SceneObject? _shown;
    private Text? _text;
    private float _passedSeconds;
    private int _shownSecond = -1;

    public GameTips Data { get; private set; } = null!;

    internal bool HasBegun => _shown;

    protected string Content { get; private set; } = "";

    /// <summary>The first of its texts as it came.</summary>
    protected string FirstText { get; private set; } = "";

    protected virtual float Seconds => Data.LifeTime;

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
        }
        else
        {
            _passedSeconds += dt;
        }

        if (!_text || _passedSeconds >= Seconds)
        {
            return false;
        }

        // SPEED: a text is only written when it changes.
        if ((int)_passedSeconds != _shownSecond)
        {
            _shownSecond = (int)_passedSeconds;
            _text.Value = TextAt(_shownSecond);
        }

        return true;
    }

    internal void Remove()
    {
        if (_shown)
        {
            EngineObject.DestroyNow(_shown);
        }
    }

    /// <param name="second">Whole seconds since it has shown up.</param>
    protected virtual string TextAt(int second) => Content;
}
