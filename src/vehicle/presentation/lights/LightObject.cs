using System.Collections;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A lamp of a car: glass that can break, and a light that goes on and off, at once or with a glow that comes and fades.</summary>
public class LightObject : GlassDO
{
    private static readonly int EmissionColorPropertyID = Material.PropertyId("_EmissionColor");

    public CarLighting.Types Type;

    /// <summary>What it throws on the road; shown while the lamp is lit.</summary>
    public SceneObject? LightGO;

    public Material? OnLightMaterial;
    public bool IsSoftSwitch;

    /// <summary>Parts of the way in a second.</summary>
    public float OnSwitchSpeed = 10;

    public float OffSwitchSpeed = 2;
    public float Intensity = 2;
    public bool EnableOnStart;

    private Animator? LightsAnimator;
    private Material? MaterialForSoftSwitch;
    private Routine? SoftSwitchCoroutine;

    public bool LightIsOn { get; private set; }

    public override void InitDamageObject()
    {
        if (!Initialized)
        {
            base.InitDamageObject();
            LightsAnimator = GetComponent<Animator>();
        }
    }

    /// <summary>From now on lit and dark differ only in how much the glass shines.</summary>
    public void TryInitSoftSwitch()
    {
        if (!IsSoftSwitch || MaterialForSoftSwitch)
        {
            return;
        }

        InitDamageObject();
        if (Renderer && OnLightMaterial)
        {
            MaterialForSoftSwitch = OnLightMaterial.Copy();
            SetGlassMaterial(MaterialForSoftSwitch);
        }
    }

    public void Switch() => Switch(!LightIsOn, true);

    /// <param name="forceSwitch">At once, without a fade.</param>
    public void Switch(bool value, bool forceSwitch)
    {
        value &= !IsDead;
        if (value == LightIsOn)
        {
            return;
        }

        LightIsOn = value;
        if (Renderer && IsSoftSwitch)
        {
            StopRoutine(SoftSwitchCoroutine);
            if (MaterialForSoftSwitch)
            {
                SwitchSoftly(MaterialForSoftSwitch, forceSwitch || !SceneObject.ActiveInHierarchy);
            }
        }
        else if (Renderer && !IsDead)
        {
            SetGlassMaterial(value ? OnLightMaterial ?? DefaultGlassMaterial : DefaultGlassMaterial);
            LightGO.OrNone()?.SetActive(value);
        }

        if (!IsDead)
        {
            LightsAnimator.OrNone()?.SetBool("LightIsOn", value);
        }
    }

    public override void DoDeath()
    {
        base.DoDeath();
        LightsAnimator.OrNone()?.SetBool("IsBroken", true);
        LightGO.OrNone()?.SetActive(false);
    }

    public override void RestoreObject()
    {
        base.RestoreObject();
        LightsAnimator.OrNone()?.SetBool("IsBroken", false);
        LightGO.OrNone()?.SetActive(LightIsOn);
    }

    protected override void OnStarted()
    {
        TryInitSoftSwitch();

        // A view that has just been made may have been lit before its first frame.
        bool isLit = EnableOnStart || LightIsOn;
        LightIsOn = !isLit;
        Switch(isLit, true);
    }

    private void SwitchSoftly(Material glass, bool atOnce)
    {
        Vector4 target = LightIsOn ? new Vector4(Intensity) : Vector4.UnitW;
        if (!LightIsOn)
        {
            LightGO.OrNone()?.SetActive(false);
        }

        if (atOnce)
        {
            glass.SetVector(EmissionColorPropertyID, target);
            LightGO.OrNone()?.SetActive(LightIsOn);
        }
        else
        {
            SoftSwitchCoroutine = StartRoutine(Fade(glass, LightIsOn ? new Vector4(0, 0, 0, Intensity) : Vector4.One, target, LightIsOn ? OnSwitchSpeed : OffSwitchSpeed));
        }
    }

    private IEnumerator Fade(Material glass, Vector4 from, Vector4 to, float speed)
    {
        for (float part = 0; part < 1; part += speed * Clock.DeltaTime)
        {
            glass.SetVector(EmissionColorPropertyID, Vector4.Lerp(from, to, MathEx.Clamp01(part)));
            yield return null;
        }

        glass.SetVector(EmissionColorPropertyID, to);
        LightGO.OrNone()?.SetActive(LightIsOn);
    }
}
