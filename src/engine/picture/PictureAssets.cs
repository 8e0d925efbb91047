using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using Tovan.Engine.Content;

namespace Tovan.Engine.Picture;

/// <summary>Tells the content loader how meshes, materials, textures and lands are made from their files.</summary>
internal static class PictureAssets
{
    private static readonly string[] s_ownAttributes = ["shader", "blend", "isTwoSided", "order"];

    public static void Register()
    {
        AssetTypes.Register(static file => MeshRecipes.Make(XElement.Parse(file.ReadText())), extensions: ".mesh");
        AssetTypes.Register(static file => ReadMaterial(XElement.Parse(file.ReadText())), extensions: ".material");
        AssetTypes.Register(static file => LandFile.Read(file.ReadText()), extensions: ".land");
        AssetTypes.Register(static file => Texture.Decode(file.ReadBytes(), file.Location), extensions: [".png", ".jpg", ".jpeg"]);
    }

    /// <summary>Beside its own four attributes a material may set any value of its shader: a number, a colour, or the location of a texture.</summary>
    private static Material ReadMaterial(XElement element)
    {
        Material material = new(MeshRecipes.Value(element, "shader", "painted"))
        {
            Blend = MeshRecipes.Value(element, "blend", MaterialBlend.Solid),
            IsTwoSided = MeshRecipes.Value(element, "isTwoSided", false),
            Order = MeshRecipes.Value(element, "order", 0),
        };
        foreach (XAttribute attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            if (s_ownAttributes.Contains(name))
            {
                continue;
            }

            if (attribute.Value.StartsWith('#'))
            {
                material.SetColour(name, Maths.Colour.Parse(attribute.Value));
            }
            else if (float.TryParse(attribute.Value, CultureInfo.InvariantCulture, out float number))
            {
                material.SetFloat(name, number);
            }
            else if (attribute.Value.Split(' ').Length == 4)
            {
                material.SetVector(name, ContentValues.Parse<Vector4>(attribute.Value));
            }
            else
            {
                material.SetTexture(name, Assets.Load<Texture>(attribute.Value));
            }
        }

        return material;
    }
}
