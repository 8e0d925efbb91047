using System.Numerics;
using cfg;
using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.Car;

/// <content>Nitro: flames from pipes, or a discharge around electric cars.</content>
public partial class CarVFX
{
    private const string Flow = "_FlowTillingOffset";
    private const float FlowSeconds = 2;

    /// <summary>The burst at the start, with fuel.</summary>
    public SceneObject? N2O_Oil_Lv1_Fx_Start;

    /// <summary>Flames of the little boost of a good landing.</summary>
    public SceneObject? N2O_Oil_Lv0_Fx_Loop;

    /// <summary>Flames of a whole charge.</summary>
    public SceneObject? N2O_Oil_Lv1_Fx_Loop;

    public SceneObject? N2O_Elc_Lv1_Fx_Start;
    public Material? N2O_Elc_Lv1_Fx_Start_Material;
    public MeshRenderer? _n2O_Elc_Lv1_Fx_Start_MeshRenderer;

    /// <summary>The glow, whatever the car runs on.</summary>
    public SceneObject? N2O_Light_Fx_Loop;

    // By level; the player hears the own car's louder.
    public List<AudioEmitter> n2OBoostSoundDicSelf = [];
    public List<AudioEmitter> n2OBoostSoundDicOther = [];

    private ParticleEmitter[] _n2O_Oil_Lv1_Fx_Start = [];
    private ParticleEmitter[] _n2O_Elc_Lv1_Fx_Start = [];
    private ParticleEmitter[] _n2O_Light_Fx_Loop = [];
    private ParticleEmitter[][] _n2OOilFire = [[], []];
    private Material? N2O_Elc_Lv1_Fx_Start_Material_Instance;
    private CancellationTokenSource? _cancellationTokenSource;
    private AudioEmitter? _currentN2Osfx;

    public bool N2OPlaying => _cancellationTokenSource is { IsCancellationRequested: false };

    /// <summary>The level of the flames that burn; -1 for none.</summary>
    public short N2OFireCurrentLevel { get; private set; } = -1;

    public AudioEmitter? QueryN2OSFX(VehiclePowerType powerType, bool localPlayer, short level) =>
        (localPlayer ? n2OBoostSoundDicSelf : n2OBoostSoundDicOther).ElementAtOrDefault(level);

    /// <summary>Ends by itself; a new start takes the place of the last.</summary>
    /// <param name="time">Seconds.</param>
    /// <param name="level">0 for the little one of a good landing.</param>
    public virtual void StartN2O(float time, VehiclePowerType powerType, bool localPlayer, short level)
    {
        if (powerType is not (VehiclePowerType.Oil or VehiclePowerType.Electric))
        {
            throw new ArgumentOutOfRangeException(nameof(powerType));
        }

        _currentN2Osfx.OrNone()?.Stop();
        _currentN2Osfx = QueryN2OSFX(powerType, localPlayer, level);
        _currentN2Osfx.OrNone()?.Play();
        if (powerType == VehiclePowerType.Electric)
        {
            Discharge();
        }
        else
        {
            Play(_n2O_Oil_Lv1_Fx_Start);
            PlayN2OFire(level);
        }

        Play(_n2O_Light_Fx_Loop);
        _cancellationTokenSource?.Cancel();
        _cancellationTokenSource = new CancellationTokenSource();
        EndN2O(time, _cancellationTokenSource).Forget();
    }

    /// <summary>May be called at any time, and more than once.</summary>
    public virtual void StopN2O()
    {
        _cancellationTokenSource?.Cancel();
        _currentN2Osfx.OrNone()?.Stop();
        _currentN2Osfx = null;
        StopN2OFire();
        Stop(_n2O_Oil_Lv1_Fx_Start);
        Stop(_n2O_Elc_Lv1_Fx_Start);
        Stop(_n2O_Light_Fx_Loop);
    }

    /// <summary>Within one boost flames only grow.</summary>
    public void PlayN2OFire(short level)
    {
        if (N2OFireCurrentLevel >= level || level >= _n2OOilFire.Length)
        {
            return;
        }

        N2OFireCurrentLevel = level;
        for (int i = 0; i < level; i++)
        {
            Stop(_n2OOilFire[i]);
        }

        Play(_n2OOilFire[level]);
    }

    public void StopN2OFire()
    {
        N2OFireCurrentLevel = -1;
        foreach (ParticleEmitter[] flames in _n2OOilFire)
        {
            Stop(flames);
        }
    }

    private static void Play(ParticleEmitter[] effects)
    {
        foreach (ParticleEmitter effect in effects)
        {
            effect.Play(withChildren: false);
        }
    }

    private static void Stop(ParticleEmitter[] effects)
    {
        foreach (ParticleEmitter effect in effects)
        {
            if (effect)
            {
                effect.Stop(withChildren: false);
            }
        }
    }

    private static ParticleEmitter[] Collect(SceneObject? holder)
    {
        ParticleEmitter[] effects = holder ? holder.GetComponentsInChildren<ParticleEmitter>(includeInactive: true) : [];
        foreach (ParticleEmitter effect in effects)
        {
            effect.PlaysOnStart = false;
            effect.Stop(withChildren: false);
        }

        return effects;
    }

    private void N2OAwake()
    {
        _n2O_Oil_Lv1_Fx_Start = Collect(N2O_Oil_Lv1_Fx_Start);
        _n2OOilFire = [Collect(N2O_Oil_Lv0_Fx_Loop), Collect(N2O_Oil_Lv1_Fx_Loop)];
        _n2O_Elc_Lv1_Fx_Start = Collect(N2O_Elc_Lv1_Fx_Start);
        _n2O_Light_Fx_Loop = Collect(N2O_Light_Fx_Loop);
        if (N2O_Elc_Lv1_Fx_Start_Material && _n2O_Elc_Lv1_Fx_Start_MeshRenderer is { } renderer && renderer)
        {
            N2O_Elc_Lv1_Fx_Start_Material_Instance = N2O_Elc_Lv1_Fx_Start_Material.Copy();
            renderer.Materials = [.. renderer.Materials, N2O_Elc_Lv1_Fx_Start_Material_Instance];
            ShowArcs(false);
        }
    }

    private void Discharge()
    {
        if (N2O_Elc_Lv1_Fx_Start_Material_Instance is { } material)
        {
            ShowArcs(true);
            material.TweenVector(Flow, new Vector4(1, 0.03f, 0, 1), FlowSeconds).OnEnd(() =>
            {
                material.SetVector(Flow, new Vector4(1, 0.03f, 0, 0));
                ShowArcs(false);
            });
        }
        else
        {
            Kernel.Log.Error("当前车辆没有配置电车氮气特效材质动画！！！！");
        }

        Play(_n2O_Elc_Lv1_Fx_Start);
    }

    private void ShowArcs(bool isShown)
    {
        if (_n2O_Elc_Lv1_Fx_Start_MeshRenderer is { } renderer && renderer)
        {
            renderer.Enabled = isShown;
        }
    }

    private async GameTask EndN2O(float seconds, CancellationTokenSource boost)
    {
        await GameTask.Delay(seconds, boost.Token);
        if (!IsDestroyed)
        {
            StopN2O();
        }
    }
}
