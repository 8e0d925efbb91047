using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>One red point and all the badges that show it.</summary>
public sealed class RedPointData(string key)
{
    private bool _isShowRedPoint;

    public string Key { get; } = key;

    public List<RedPointData>? Children { get; private set; }

    public List<SceneObject>? RedGameObjects { get; private set; }

    /// <summary>Reads true also when only a child shows. Writing it switches the badges.</summary>
    public bool IsShowRedPoint
    {
        get => _isShowRedPoint || Children?.Exists(static child => child.IsShowRedPoint) == true;
        set
        {
            _isShowRedPoint = value;
            foreach (SceneObject badge in RedGameObjects ?? [])
            {
                if (badge)
                {
                    badge.SetActive(value);
                }
                else
                {
                    Log.Error($"该红点注册物体没有注销 {Key}");
                }
            }
        }
    }

    public void Register(SceneObject? badge)
    {
        if (badge == null)
        {
            return;
        }

        RedGameObjects ??= [];
        if (!RedGameObjects.Contains(badge))
        {
            RedGameObjects.Add(badge);
        }

        badge.SetActive(IsShowRedPoint);
    }

    public void UnRegister(SceneObject? badge)
    {
        if (badge != null)
        {
            RedGameObjects?.RemoveAll(known => known == badge);
        }
    }

    internal void Add(RedPointData child) => (Children ??= []).Add(child);
}
