using System.Numerics;

namespace Engine;

/// <summary>Where an object is: position, turn and size, relative to its parent. x points right, y up; z only sorts.</summary>
public class Transform : IPlaced
{
    private Vector3 _localPosition;
    private Vector3 _localScale = Vector3.One;
    private float _localRotation;
    private Matrix3x2 _world = Matrix3x2.Identity;
    private float _worldDepth;
    private bool _stale = true;

    public SceneObject Object { get; internal set; } = null!;

    public Transform? Parent => Object.Parent?.Transform;

    Transform IPlaced.Transform => this;

    public virtual Vector3 LocalPosition
    {
        get => _localPosition;
        set
        {
            _localPosition = value;
            Invalidate();
        }
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float LocalRotation
    {
        get => _localRotation;
        set
        {
            _localRotation = value;
            Invalidate();
        }
    }

    /// <summary>Its z has no meaning in a flat world and may be 0.</summary>
    public Vector3 LocalScale
    {
        get => _localScale;
        set
        {
            _localScale = value;
            Invalidate();
        }
    }

    public Vector3 Position
    {
        get
        {
            Refresh();
            return new(_world.Translation, _worldDepth);
        }

        set
        {
            if (Parent is not { } parent)
            {
                LocalPosition = value;
                return;
            }

            var flat = Matrix3x2.Invert(parent.World, out var back) ? Vector2.Transform(new(value.X, value.Y), back) : Vector2.Zero;
            LocalPosition = new(flat, value.Z - parent.Position.Z);
        }
    }

    public float Rotation
    {
        get => _localRotation + (Parent?.Rotation ?? 0);
        set => LocalRotation = value - (Parent?.Rotation ?? 0);
    }

    /// <summary>The size against the world's, ignoring shear.</summary>
    public Vector2 WorldScale
    {
        get
        {
            var parent = Parent?.WorldScale ?? Vector2.One;
            return new(parent.X * _localScale.X, parent.Y * _localScale.Y);
        }
    }

    /// <summary>Turns local points into world points.</summary>
    public Matrix3x2 World
    {
        get
        {
            Refresh();
            return _world;
        }
    }

    /// <summary>Counts up whenever the place may have changed; what is derived from it can compare.</summary>
    public int Version { get; private set; }

    public Vector2 ToWorld(Vector2 local) => Vector2.Transform(local, World);

    public Vector2 ToLocal(Vector2 world) => Matrix3x2.Invert(World, out var back) ? Vector2.Transform(world, back) : Vector2.Zero;

    /// <summary>Called when the place of this object or of one above it has changed.</summary>
    protected internal virtual void Invalidate()
    {
        Version++;
        if (_stale)
            return;

        _stale = true;
        foreach (var child in Object.AllChildren)
            child.Transform.Invalidate();
    }

    /// <summary>A child came, went, moved among the others or was switched.</summary>
    internal virtual void ChildrenChanged()
    {
    }

    /// <summary>The object stands below another one now.</summary>
    internal virtual void ParentChanged() => Invalidate();

    internal virtual void ComponentAdded(Component component)
    {
    }

    /// <summary>The local matrix without the parent's.</summary>
    protected virtual Matrix3x2 Local()
    {
        var scaled = Matrix3x2.CreateScale(_localScale.X, _localScale.Y);
        if (_localRotation != 0)
            scaled *= Matrix3x2.CreateRotation(_localRotation * (MathF.PI / 180));
        scaled.Translation = new(LocalPosition.X, LocalPosition.Y);
        return scaled;
    }

    private void Refresh()
    {
        if (!_stale)
            return;

        _stale = false;
        var parent = Parent;
        _world = parent is null ? Local() : Local() * parent.World;
        _worldDepth = LocalPosition.Z + (parent?.Position.Z ?? 0);
    }
}
