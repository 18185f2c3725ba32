using System.Runtime.InteropServices;

namespace Stonewake.Engine.Models;

/// <summary>The meshes of a model as bytes. They refer to lines of the recipe, so only the same recipe can read them.</summary>
internal static class MeshFile
{
    public static byte[] Write(List<MeshData> meshes, List<RecipePart> parts)
    {
        using var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes);
        writer.Write(meshes.Count);
        foreach (var mesh in meshes)
        {
            writer.Write(mesh.Name);
            writer.Write((int)mesh.Role);
            writer.Write(parts.IndexOf(mesh.Part));
            writer.Write(mesh.Part.Lines.IndexOf(mesh.First));
            writer.Write(mesh.Only.Length);
            foreach (var word in mesh.Only) writer.Write(word);
            writer.Write(mesh.Vertices.Length);
            writer.Write(MemoryMarshal.AsBytes(mesh.Vertices));
            writer.Write(mesh.Triangles.Length);
            writer.Write(MemoryMarshal.AsBytes(mesh.Triangles));
        }
        return bytes.ToArray();
    }

    public static List<MeshData> Read(byte[] kept, List<RecipePart> parts)
    {
        using var reader = new BinaryReader(new MemoryStream(kept));
        var meshes = new List<MeshData>();
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            var (name, role, part, first) = (reader.ReadString(), (MeshRole)reader.ReadInt32(), parts[reader.ReadInt32()], reader.ReadInt32());
            var only = new string[reader.ReadInt32()];
            for (var i = 0; i < only.Length; i++) only[i] = reader.ReadString();
            var mesh = new MeshData(name, role, part, only, part.Lines[first]);
            mesh.Append(ReadAll<SkinVertex>(reader), ReadAll<int>(reader));
            meshes.Add(mesh);
        }
        return meshes;
    }

    private static T[] ReadAll<T>(BinaryReader reader) where T : unmanaged
    {
        var all = new T[reader.ReadInt32()];
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(all.AsSpan()));
        return all;
    }
}
