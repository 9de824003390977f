namespace Vantoria.Framework;

/// <summary>Helpers for an object's children and for the direction that it faces.</summary>
public static class TransformExtension
{
    extension(Transform trans)
    {
        /// <summary>Destroys all children at the end of the frame.</summary>
        public void DestroyAllChild() => trans.Foreach(static (_, child) => child.Object.Destroy());

        public void DestroyAllChildImmediate() => trans.Foreach(static (_, child) => child.Object.DestroyNow());

        public void SetActiveAllChild(bool value) => trans.SetActiveChild(value, 0);

        /// <param name="number">Number of children to change, starting with the first. 0 changes all children.</param>
        public void SetActiveChild(bool value, int number) => trans.Foreach((i, child) =>
        {
            if (number <= 0 || i < number) child.Object.Active = value;
        });

        public void SetLocalScaleAllChild(Vector2 value) => trans.Foreach((_, child) => child.LocalScale = value);

        public void RandomChildSiblingIndex()
        {
            var count = trans.Object.Children.Count;
            trans.Foreach((_, child) => child.Object.SiblingIndex = Rng.Range(0, count));
        }

        /// <summary>Returns the number of children whose own active flag is set, even if a parent is inactive.</summary>
        public int CountChildActiveSelf() => trans.Object.Children.Count(child => child.Active);

        /// <summary>Calls the action for each child. The action may add, remove or reorder children.</summary>
        public void Foreach(Action<int, Transform> action)
        {
            SceneObject[] children = [.. trans.Object.Children];
            for (var i = 0; i < children.Length; i++) action(i, children[i].Transform);
        }

        public void FlipX() => trans.Right = trans.Right * new Vector2(-1f, 1f);

        public void FlipY() => trans.Right = trans.Right * new Vector2(1f, -1f);

        /// <summary>True if the object faces the target horizontally. The right axis counts as its front.</summary>
        public bool IsXLookAt(SceneObject target) => trans.Right.X * (target.Transform.Position.X - trans.Position.X) >= 0f;

        public void SetXLookAt(SceneObject target) => trans.Right = new Vector2(target.Transform.Position.X - trans.Position.X, trans.Right.Y);

        /// <summary>Points the right axis along a direction. Call this in every frame, because the mirroring lags by one call.</summary>
        public void RightLookAt2D(Vector2 direction)
        {
            // Mirror the object if it points left. The right axis still has the direction of the previous call.
            var height = MathF.Abs(trans.LocalScale.Y);
            trans.LocalScale = trans.LocalScale with { Y = trans.Right.X < 0f ? -height : height };
            trans.Right = direction;
        }
    }
}
