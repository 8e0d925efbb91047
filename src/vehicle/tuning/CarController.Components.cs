using Tovan.Engine;

namespace Tovan.Vantorra.Car;

public partial class CarController
{
    /// <summary>What the behaviours on this car read; they keep its records, which therefore never change for others.</summary>
    public Components CarComponents = new();

    /// <summary>The settings of all behaviours of a model in one place.</summary>
    [ContentRecord]
    public sealed class Components
    {
        public const string AdaptOfDiffSurfaceLocation = "Assets/Vantorra/BundleResources/Car/AdaptOfDiffSurface.prefab";

        public LeapStabilizer.Config LeapStabilizer = new();
        public CarMoveDownMesh.Config CarMoveDownMesh = new();
        public CarRotateInSky.Config CarRotateInSky = new();
        public CarRotateInSky_SemiAuto.Config CarRotateInSky_SemiAuto = new();
        public SuspensionFailureAndDeceleration.Config SuspensionFailureAndDeceleration = new();
        public CarBehindPowerCompensate.Config CarBehindPowerCompensate = new();
        public AdaptOfDiffSurface.Config AdaptOfDiffSurface = new();
        public CarRadialBlur.Config CarRadialBlur = new();
        public N2Acceleration.Config N2AccelerationConfig = new();
        public N2AcceFallGround.Config N2AcceFallGroundConfig = new();
        public VehicleDamageController.Config VehicleDamageConfig = new();

        /// <summary>Makes sure that the car adapts to the ground, with its sample points in place.</summary>
        public static void CreateOrUpdateComponents(Components components, CarController car)
        {
            AdaptOfDiffSurface? adapt = car.SceneObject.GetComponentInChildren<AdaptOfDiffSurface>();
            if (!adapt)
            {
                SceneObject template = Assets.Load<SceneObject>(AdaptOfDiffSurfaceLocation)
                    ?? throw new InvalidOperationException($"there is no template '{AdaptOfDiffSurfaceLocation}'");
                SceneObject made = SceneObject.Instantiate(template);
                made.Transform.SetParent(car.Transform, keepWorldPose: false);
                adapt = made.GetComponent<AdaptOfDiffSurface>()!;
            }

            adapt.Initialize();
            for (int i = 0; i < components.AdaptOfDiffSurface.pointPosArray.Count; i++)
            {
                adapt.Transform.GetChild(i).LocalPosition = components.AdaptOfDiffSurface.pointPosArray[i];
            }
        }

        public void Copy(Components components)
        {
            LeapStabilizer.Copy(components.LeapStabilizer);
            CarMoveDownMesh.Copy(components.CarMoveDownMesh);
            CarRotateInSky.Copy(components.CarRotateInSky);
            CarRotateInSky_SemiAuto.Copy(components.CarRotateInSky_SemiAuto);
            SuspensionFailureAndDeceleration.Copy(components.SuspensionFailureAndDeceleration);
            CarBehindPowerCompensate.Copy(components.CarBehindPowerCompensate);
            AdaptOfDiffSurface.Copy(components.AdaptOfDiffSurface);
            CarRadialBlur.Copy(components.CarRadialBlur);
            N2AccelerationConfig.Copy(components.N2AccelerationConfig);
            N2AcceFallGroundConfig.Copy(components.N2AcceFallGroundConfig);
            VehicleDamageConfig.Copy(components.VehicleDamageConfig);
        }
    }
}
