using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>One face in the convoy's row.</summary>
internal sealed class FormationItem
{
    private const double SecondsOfThumb = 2;

    private readonly Toggle _toggle;
    private readonly FormationItemParts _parts;
    private readonly Stack<SceneObject> _pool = [];

    public FormationItem(SceneObject root, UserItem card)
    {
        Root = root;
        root.SetActive(true);
        _parts = new FormationItemParts(root.Transform);
        _toggle = root.GetComponent<Toggle>()!;
        _toggle.SetSilently(false);
        _toggle.Changed.Add(isOn =>
        {
            if (isOn)
            {
                ThinkingDataImp.ModeTypeTrackAppClick("游戏页", "玩家头像", -1);
                card.Show(Uid, _toggle);
            }
            else
            {
                card.Hide();
            }
        });
    }

    public SceneObject Root { get; }

    public int Uid { get; private set; }

    public void Show(int uid)
    {
        if (Uid != uid)
        {
            Uid = uid;
            _parts.Icon.Sprite = CommonPlayerHeadItem.FaceOf(uid);
            _parts.Self.SceneObject.SetActive(uid == DataUtils.MyData?.Uid.Value);
        }
    }

    /// <summary>Several in a row rise beside each other.</summary>
    public async GameTask ShowThumbUp(CancellationToken token)
    {
        SceneObject thumb = _pool.TryPop(out SceneObject? idle) ? idle : SceneObject.Instantiate(_parts.Good.SceneObject, Root.Transform);
        thumb.SetActive(true);
        await GameTask.Delay(SecondsOfThumb, token);
        if (thumb)
        {
            thumb.SetActive(false);
            _pool.Push(thumb);
        }
    }
}
