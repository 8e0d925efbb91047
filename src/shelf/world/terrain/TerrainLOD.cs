using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>Shows a hand-made piece of terrain as one mesh from afar, and as its parts from near by.</summary>
public sealed class TerrainLOD : Component
{
    public List<Relation> Relations { get; set; } = [];

    protected override void OnLateFrame()
    {
        if (Camera.Main is not { } camera)
        {
            return;
        }

        Vector2 eye = Vectors.OnMap(camera.Transform.Position);
        for (int i = Relations.Count - 1; i >= 0; i--)
        {
            Relation relation = Relations[i];
            bool isNear = Vector2.Distance(relation.Center, eye) <= relation.Distance;
            relation.Parent!.GetComponent<MeshRenderer>()!.Enabled = !isNear;
            foreach (SceneObject child in relation.Children)
            {
                child.GetComponent<MeshRenderer>()!.Enabled = isNear;
            }
        }
    }

    /// <summary>A whole and its parts.</summary>
    [ContentRecord]
    public sealed class Relation
    {
        public SceneObject? Parent { get; set; }

        public List<SceneObject> Children { get; set; } = [];

        /// <summary>Metres within which the parts are shown.</summary>
        public float Distance { get; set; }

        /// <summary>In the world, x and z.</summary>
        public Vector2 Center { get; set; }
    }
}
