namespace SceneToolkit;

/// <summary>Told once, when it enters the registry.</summary>
public interface IOnInit
{
    void OnInit();
}

/// <summary>Initialised with a value by whoever owns it.</summary>
public interface IOnInit<in T>
{
    void OnInit(T t);
}
