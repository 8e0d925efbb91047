using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One face in the convoy's row.</summary>
public sealed class FormationItem : Component
{
    private const double SecondsOfThumb = 2;

    private readonly Stack<SceneObject> _pool = [];

    public Image Icon { get; set; } = null!;

    public SceneObject Self { get; set; } = null!;

    /// <summary>A thumb, to be copied.</summary>
    public SceneObject Good { get; set; } = null!;

    [Transient]
    public int Uid { get; private set; }

    internal void Init(UserItem card)
    {
        SceneObject.SetActive(true);
        Toggle toggle = GetComponent<Toggle>()!;
        toggle.SetSilently(false);
        toggle.Changed.Add(isOn =>
        {
            if (isOn)
            {
                ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "玩家头像", -1);
                card.Show(Uid, toggle);
            }
            else
            {
                card.Hide();
            }
        });
    }

    public void Show(int uid)
    {
        if (Uid != uid)
        {
            Uid = uid;
            Icon.Sprite = CommonPlayerHeadItem.FaceOf(uid);
            Self.SetActive(uid == DataUtils.MyData?.Uid.Value);
        }
    }

    /// <summary>Several in a row rise beside each other.</summary>
    public async GameTask ShowThumbUp(CancellationToken token)
    {
        SceneObject thumb = _pool.TryPop(out SceneObject? idle) ? idle : SceneObject.Instantiate(Good, Transform);
        thumb.SetActive(true);
        await GameTask.Delay(SecondsOfThumb, token);
        if (thumb)
        {
            thumb.SetActive(false);
            _pool.Push(thumb);
        }
    }
}
