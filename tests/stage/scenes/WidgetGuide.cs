using System.Numerics;
using Qavi;
using QaviFramework;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;
using Tovan.Translate;
using Tovan.Vantorra.TovanUIExtend;
using Tovan.Vantorra.TovanUIExtend.WheelConfig;

namespace Tovan.Stage.Scenes;

/// <summary>Brings the widgets of cars, tabs and hints to life, with a car that only exists here.</summary>
public sealed class WidgetGuide : Component
{
    private readonly PaperCar _car = new();

    protected override void OnStarted()
    {
        if (Kernel.Inst.Assets is null)
        {
            AssetsManager assets = new();
            Kernel.Inst.RegisterModule(assets);
            Kernel.Inst.RegisterModule(new TranslateManager());
            assets.SetDefaultPackage(Assets.DefaultPackage.Name);
        }

        WheelConfigController wheels = Part("Wheels").GetComponent<WheelConfigController>()!;
        wheels.Init();
        wheels.SetTargetCar(_car);
        wheels.ShowTab(2);
        Part("Dashboard").GetComponent<CarStateMono>()!.Car = _car;
        ShowAbilities(Part("Abilities").GetComponent<CarAbilityRadarChart>()!, [0.92f, 0.55f, 0.7f, 0.88f, 0.4f, 0.65f]);

        CommonTabList tabs = new(Part("Tabs"), Part("Tabs").Find("Tab")!);
        foreach (string name in (ReadOnlySpan<string>)["Solo", "Team", "Free"])
        {
            tabs.AddTabItem(name, null, null).Tf.SceneObject.SetActive(true);
        }

        tabs.Get(1).OnClick();
        Part("Hint").GetComponent<WeakGuideTextInfo>()!.ShowText();
        ShowModel(Part("Model").GetComponent<UI3DDisplay>()!);
        Change("Blur", new UIEffectMaterialKey { BlurDistance = 12 });
        Change("Soft", new UIEffectMaterialKey { BlurDistance = 5 });
        Texture shine = TextureMaker.Cross(64, 6, Colour.White, Colour.White with { A = 0 });
        Change("Shine", new UIEffectMaterialKey { OverlayTexture = shine, OverlayColorMode = ColorModeEnum.Additive, OverlaySpeed = 0.3f });
        Change("Bevel", new UIEffectMaterialKey { EnableInnerBevel = true, HighlightColor = Colour.White, ShadowColor = Colour.Black, HighlightOffset = new Vector2(-6, 6) });
        Material neon = new("interface");
        neon.SetColour("_NeonColor", new Colour(1, 0.25f, 0.6f, 0.8f));
        neon.SetFloat("_NeonReach", 16);
        Part("Neon").GetComponent<Text>()!.Effect = neon;
        Part("Mask").GetComponent<GuideMask>()!.SetInnerAreaAndPadding((RectTransform)Part("Here"), new Edges(-10));
    }

    protected override void OnFrame() => _car.Drive((float)Clock.Time);

    private static void ShowAbilities(CarAbilityRadarChart chart, ReadOnlySpan<float> values)
    {
        chart.CarAbility!.Initialize(values.Length);
        for (int i = 0; i < values.Length; i++)
        {
            chart.CarAbility.SetAblityValue(i, values[i]);
        }

        chart.CarAbility.MarkStale();
        CarAbilityRadarChart.ShowTopByCarAbility(chart.topUI0, values[0] > 0.85f);
        CarAbilityRadarChart.ShowTopByCarAbility(chart.topUI3, values[3] > 0.85f);
    }

    private static void ShowModel(UI3DDisplay display)
    {
        SceneObject eye = new("Display camera");
        display.ShowCamera = eye.AddComponent<Camera>();
        SceneObject sun = new("Sun");
        sun.AddComponent<Light>();
        sun.Transform.EulerAngles = new Vector3(38, 30, 0);
        SceneObject car = new("Car");
        MeshRenderer body = car.AddComponent<MeshRenderer>();
        body.Mesh = Assets.Load<Mesh>("meshes/car/Rover");
        body.Material = Assets.Load<Material>("materials/Painted");
        SceneObject look = new("Look");
        look.Transform.SetParent(car.Transform, keepWorldPose: false);
        look.AddComponent<Camera>().FieldOfView = 28;
        look.Transform.LocalPosition = new Vector3(8, 3, -9);
        look.Transform.LookAt(new Vector3(0, 0.8f, 0));
        display.Show(car, look.GetComponent<Camera>());
    }

    private void Change(string part, UIEffectMaterialKey effect) => Part(part).SceneObject.GetOrAddComponent<UIMaterialEffect>().MaterialKey = effect;

    private Transform Part(string name) => Transform.FindDeep(name)!;

    /// <summary>Changes up through its gears, again and again.</summary>
    private sealed class PaperCar : ICarGauges, IWheelTuning
    {
        private readonly Dictionary<(string, bool), float> _tuning = new() { [("RimSize", true)] = 0.1f, [("Suspension", false)] = -0.05f };

        public float SpeedInHour { get; private set; }

        public bool InChangeGear => false;

        public int CurrentGear { get; private set; }

        public float EngineRPM { get; private set; }

        public float MaxRPM => 7000;

        public float RPMToNextGear => 6500;

        public float CutOffRPM => 6800;

        public bool ABSIsActive => SpeedInHour > 40;

        public bool IsTractionCut => SpeedInHour < 20;

        public bool IsDefault => _tuning.Values.All(static value => value == 0);

        public float this[string setting, bool front]
        {
            get => _tuning.GetValueOrDefault((setting, front));
            set => _tuning[(setting, front)] = value;
        }

        public void Drive(float seconds)
        {
            float pull = 60 + (seconds * 20 % 120);
            SpeedInHour = pull;
            CurrentGear = 1 + (int)(pull / 30);
            EngineRPM = 3000 + (pull % 30 * 130);
        }

        public (float Min, float Max) LimitOf(string setting) => (-0.2f, 0.2f);

        public void ToDefault() => _tuning.Clear();

        public void UpdateCarWheelModify()
        {
        }
    }
}
