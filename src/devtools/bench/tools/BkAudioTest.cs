using Tovan.Engine;
using Tovan.Engine.Sound;

/// <summary>Plays a sound or a piece of music when its scene starts.</summary>
public sealed class BkAudioTest : Component
{
    public string AudioName = "event:/BGM/explore_bgm";
    public bool IsOn = true;

    protected override void OnStarted()
    {
        if (IsOn)
        {
            AudioEmitter emitter = SceneObject.AddComponent<AudioEmitter>();
            emitter.Event = AudioName;
            emitter.Play();
        }
    }
}
