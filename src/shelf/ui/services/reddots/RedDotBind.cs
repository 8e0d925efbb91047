/*
 * Shows or hides a badge by the count of the red dot that Key names. OnCreated looks the dot up
 * and subscribes, which calls the handler at once with the current count; later changes come
 * through the same handler.
 */
using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace QaviFramework;

/// <summary>A badge: seen while its red dot counts anything.</summary>
public sealed class RedDotBind : Component
{
    private Text? m_Text;
    private ERedDotKeyType m_Key;
    private RedDotData? _data;

    public Text? Text
    {
        get => m_Text;
        set => m_Text = value;
    }

    public ERedDotKeyType Key
    {
        get => m_Key;
        set => m_Key = value;
    }

    [Transient]
    public bool Show { get; private set; }

    [Transient]
    public int Count { get; private set; }

    protected override void OnCreated()
    {
        // Nothing counts before the manager has started: the badge stays hidden then, without a word.
        _data = RedDotMgr.Exist ? RedDotMgr.Inst.AllRedDotData.GetValueOrDefault(m_Key) : null;
        if (_data is null)
        {
            OnRedDotChangeHandler(0);
        }
        else
        {
            _data.AddOnChanged(OnRedDotChangeHandler);
        }
    }

    /// <summary>
    /// Goes by the dot kept at creation, so a Key changed since then does not matter.
    /// </summary>
    protected override void OnDestroyed() => _data?.RemoveChanged(OnRedDotChangeHandler);

    private void OnRedDotChangeHandler(int count)
    {
        Show = count > 0;
        Count = count;
        // Hiding the object leaves the subscription in place, so a later count above 0 can show
        // the badge again.
        SceneObject.SetActive(Show);
        if (m_Text)
        {
            m_Text.Value = count.ToString(CultureInfo.InvariantCulture);
        }
    }
}
