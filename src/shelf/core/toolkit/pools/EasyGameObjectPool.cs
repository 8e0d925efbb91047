using Tovan.Engine;

namespace SceneToolkit;

/// <summary>Copies of one template; idle ones are parked, switched off, under a parent of their own.</summary>
public sealed class EasyGameObjectPool : Component
{
    public SceneObject? template;

    /// <summary>Where idle copies are parked.</summary>
    public Transform? hidden;

    public int initSize = 10;
    public int maxSize = 100;
    private Spares<SceneObject>? _pool;

    /// <summary>A parked copy stays under its parking place until the caller moves it.</summary>
    public SceneObject Get() => _pool!.Get();

    public void Release(SceneObject sceneObject) => _pool!.Release(sceneObject);

    protected override void OnCreated() => _pool = new Spares<SceneObject>(
        () => SceneObject.Instantiate(template!),
        static item => item.SetActive(true),
        Park,
        static item => DestroyNow(item),
        initSize,
        maxSize);

    private void Park(SceneObject item)
    {
        item.SetActive(false);
        item.Transform.SetParent(hidden);
    }
}
