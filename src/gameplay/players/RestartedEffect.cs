using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay;

/// <summary>One effect on a car, loaded when it is first needed and begun anew each time.</summary>
internal sealed class RestartedEffect(string location)
{
    private SceneObject? _effect;
    private bool _isLoading;

    public async GameTask Play(Transform car, CancellationToken token)
    {
        if (_isLoading || Kernel.Inst.Assets is not { } assets)
        {
            return;
        }

        if (_effect is { } old && old)
        {
            old.SetActive(false);
            old.Transform.SetParent(car);
        }
        else
        {
            _isLoading = true;
            _effect = await assets.InstantiateAsync(location, car);
            _isLoading = false;
        }

        if (_effect is not { } effect || !effect)
        {
            return;
        }

        if (token.IsCancellationRequested)
        {
            EngineObject.Destroy(effect);
            return;
        }

        effect.Transform.SetLocalPose(default, System.Numerics.Quaternion.Identity);
        effect.Transform.LocalScale = System.Numerics.Vector3.One;
        effect.SetActive(true);
    }
}
